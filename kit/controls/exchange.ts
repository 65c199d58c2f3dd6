/*
 * Shows exchange books for a match, a duel and a player's lines, all on one match and season. Each
 * call makes a new book, fills its odds with orders and hands both to an element that is kept from
 * loading.
 */
import { e } from "../../kvw/source/lib/e";
import {
	exchangeBook,
	fixture,
	order,
} from "../../kvw/source/lib/testing/exchange";
import type { CreateOddsExchange } from "../../kvw/source/organisms/create-odds-exchange/create-odds-exchange";
import "../../kvw/source/organisms/exchange-book/exchange-book";
import type { Control } from "../control";

const { match, season } = fixture();

/** A book with prices on both sides. The kit has no server to ask for others. */
function book(game: "match" | "duel" | "pivot", looks: object = {}) {
	// The index moves all the prices of an outcome alike: the first has lays up to 2.34 and backs
	// from 2.38, the second up to 3.34 and from 3.38. The two sides thus never cross.
	const record = exchangeBook(match, game);
	for (const [index, odds] of record.odds.entries())
		order(odds, [
			["lay", 2.1 + index, 310],
			["lay", 2.25 + index, 95],
			["lay", 2.34 + index, 540],
			["back", 2.38 + index, 12_500],
			["back", 2.46 + index, 20],
		]);
	const element = e("kv-exchange-book", {
		...{ book: record, match, season, balance: "100", ...looks },
	});
	element.style.width = "100%";
	return Object.assign(element, { attached() {} });
}

export default {
	title: "Exchange",
	examples: {
		"A match, with an order that is being written": () => {
			const element = book("match");
			// The line for an order lies in the shadow root, which is drawn only after the element
			// has been returned; if it isn't there after half a second, nothing is selected.
			setTimeout(() => {
				const line = element.shadowRoot?.querySelector<CreateOddsExchange>(
					"kv-create-odds-exchange",
				);
				line?.selectExchange(undefined, "lay", 0);
			}, 500);
			return element;
		},
		"A duel, with the best prices alone": () => book("duel", { short: true }),
		"The lines of a player": () => book("pivot"),
	},
} satisfies Control;
