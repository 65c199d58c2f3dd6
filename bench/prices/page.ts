/*
 * Puts a market of 100 books and a bet slip on one page and offers begin, run and tapOften on
 * window. begin has to come first, as it loads the texts, connects both elements and adds them to
 * the document. After a tap, slipChanged goes through sharedSlip, and both elements then get the
 * slip that the host object holds.
 */
import { book } from "../../kvw/source/lib/testing/book";
import { match } from "../../kvw/source/lib/testing/match";
import type { BetSlip } from "../../kvw/source/models/bet-slip";
import books from "../../kvw/source/molecules/books/books";
import betSlip from "../../kvw/source/organisms/bet-slip/bet-slip";
import { sharedSlip } from "../../kvw/source/services/shared-slip";
import { locale } from "../../kvw/source/services/texts/translation";
import bet_slips from "../../sandbox/texts/en/bet_slips.json";
import texts from "../../sandbox/texts/en/books.json";
import { painted } from "../painted";

/** So many books have 300 prices. */
const BOOKS = 100;

const game = match("football", { teams: ["Wexham Rovers", "Fjord HK"] });
const [home, away] = game.realTeamIds ?? [];
const realMatchId = game.id;
const offer = Array.from({ length: BOOKS }, () =>
	book("match", "goals", [
		{ realMatchId, realTeamId: home, odds: 2.1 },
		{ realMatchId, draw: true, odds: 3.3 },
		{ realMatchId, realTeamId: away, odds: 3.4 },
	]),
);

const host: { slip?: BetSlip | undefined } = {};
const market = books({ match: game, matchBooks: true, books: offer });
const slip = betSlip({});

function tap(round: number): void {
	// Two rounds in a row click the same price: 0 and 1 the first, 10 and 11 the sixth, and 12
	// begins again with the first.
	const prices = market.shadowRoot?.querySelectorAll<HTMLElement>(".price");
	// Nobody picks more than a few: what is picked is taken back by the next tap but one.
	prices?.[(round >> 1) % 6]?.click();
}

Object.assign(window, {
	async run(step: string | undefined, round: number) {
		// Without a step only the wait for painting is left, which the measurement takes off.
		if (step) tap(round);
		await painted();
	},
	async begin() {
		const all = new Blob([JSON.stringify({ books: texts, bet_slips })]);
		await locale("en", URL.createObjectURL(all));
		const share = (event: { slip?: BetSlip | null | undefined }) => {
			sharedSlip(host)["(slipChanged)"](event);
			market.slip = host.slip;
			slip.slip = host.slip;
		};
		market.addEventListener("slipChanged", share);
		slip.addEventListener("slipChanged", share);
		document.body.append(market, slip);
		await painted();
	},
	async tapOften(count: number) {
		for (let round = 0; round < count; round++) {
			tap(round);
			await painted();
		}
	},
});
