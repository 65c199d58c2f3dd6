/*
 * Opens orders through `showOrder` against a faked server and reads what the dialog shows from its
 * shadow root. `open` builds a match and a book, places an order on one outcome, prepares the
 * reply and returns the view with a reader of its texts, so that the first four tests differ in
 * game, outcome and side. The last two call `showOrder` themselves, as they are about loading
 * again and about failure. `server.reply` and the document are shared between tests, so each sets
 * its own reply and dialogs and toasts are removed.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import exchange_book from "../../../../sandbox/texts/en/exchange_book.json";
import moxley_exch_details from "../../../../sandbox/texts/en/moxley_exch_details.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, useTexts } from "../../lib/testing";
import { exchangeBook, fixture, order } from "../../lib/testing/exchange";
import { RealTeam } from "../../models";
import type { Odds } from "../../models/odds";
import { OddsExchange } from "../../models/odds-exchange";
import { config } from "../../services/config";
import { showOrder } from "./show-order";

const texts = moxley_exch_details;

beforeEach(async () => {
	// The amounts expected below start with this sign.
	config.currency = "₹";
	await useTexts({
		exchange_book,
		moxley_exch_details,
		failure: { unknown: "Not there." },
	});
});

/** Opens an order on an outcome of the book, as the services tell of it. */
async function open(
	game: "match" | "duel" | "pivot",
	isWanted: (odds: Odds) => unknown,
	type: "back" | "lay",
) {
	const { match } = fixture();
	const book = exchangeBook(match, game);
	const odds = book.odds.find(isWanted) as Odds;
	// Odds of 2.1 and a stake of 12.5, which the first test finds again among the figures.
	const [{ id }] = order(odds, [[type, 2.1, 12.5]]) as [OddsExchange];
	// The reply names these records by id alone: names, teams and prices come from the instances
	// that the fixture has made before.
	const ids = (records: { id: number }[]) => records.map(({ id }) => ({ id }));
	// With 5 of the 12.5 matched, 7.5 is still open, the amount in the waiting line.
	server.reply = () => ({
		oddsExchanges: { id, matchedAmount: 5, payout: 26.25, liability: 13.75 },
		books: ids([book]),
		odds: ids(book.odds),
		realMatches: ids([match]),
		// One of the players has moved on since.
		realTeams: ids([...match.teams, RealTeam.create({ id: 1, name: "Old" })]),
		realPlayers: ids([
			...new Set(book.odds.flatMap(({ realPlayer }) => realPlayer ?? [])),
		]),
	});
	await showOrder(id, "Order");
	// The view loads the order itself once it is attached and renders after that, so it is read
	// some frames later.
	await frames(3);
	const dialog = document.querySelector("kv-modal") as HTMLElement;
	// Also runs when an expectation fails. A dialog left behind would be the first that the next
	// test finds.
	onTestFinished(() => dialog.remove());
	// The number in the header is that of the book, not of the order.
	expect(dialog).toMatchObject({ header: `Order #${book.id}` });
	const view = dialog.querySelector("kv-moxley-exchange-details");
	return {
		view: view as HTMLElement,
		textsOf: (selector: string) =>
			[...(view?.shadowRoot?.querySelectorAll(selector) ?? [])].map(
				({ textContent }) => textContent,
			),
	};
}

test("an order against a player shows him first", async () => {
	const isSecond = ({ realPlayer }: Odds) => realPlayer?.lastName === "Ré";
	const { textsOf, view } = await open("duel", isSecond, "lay");
	// The first figure is the date of the order, which is left out here. The others stand in the
	// order of the template's facts.
	expect(textsOf("dd").slice(1)).toEqual([
		...["₹ 12.50", "₹ 5.00", texts.statuses.pending],
		...["₹ 26.25", "₹ 13.75", "2.1"],
	]);
	// Ré is not the first in the book, but the view puts the order's own outcome ahead of the
	// rest.
	expect(textsOf(".player")).toEqual(["Mateo Ré", "Jonas Lind"]);
	expect(textsOf(".own .side")).toEqual(["Lay"]);
	expect(textsOf(".versus")).toEqual([texts.vs]);
	expect(textsOf(".contestant")[0]).toContain("Pinara vs Northfield (");
	expect(textsOf(".waiting")[0]).toMatch(/^₹ 7.50 .* waits/);
	await expectAccessible(view);
});

test("an order on the draw belongs to no player", async () => {
	const { textsOf } = await open("duel", ({ draw }) => draw, "back");
	expect(textsOf(".choice .side")).toEqual(["Back"]);
	// The draw is not rendered as a contestant, so none is marked as the order's own.
	expect(textsOf(".own")).toEqual([]);
});

test("an order on a line names its side, and which of the book's lines it is", async () => {
	const isSecond = ({ over, value }: Odds) => !over && value === 3;
	const { textsOf } = await open("pivot", isSecond, "back");
	// The lines of the book share one player, whom the set in `open` lets through once.
	expect(textsOf(".player")).toEqual(["Lena Ek"]);
	// The outcome has the value 3 and isn't over, which reads as under 2.5. The side and the line
	// are separate nodes, hence no blank between them.
	expect(textsOf(".choice")).toEqual(["BackUnder 2.5 points"]);
});

test("an order on a match names the team", async () => {
	const { textsOf } = await open("match", ({ isAway }) => isAway, "lay");
	expect(textsOf(".choice")).toEqual(["LayNorthfield"]);
});

test("an order that is opened again shows what others have answered since", async () => {
	// The same order is opened twice. The second amount arrives only because `showOrder` asks for
	// a reload instead of taking what is known.
	for (const matchedAmount of [0, 5]) {
		server.reply = () => ({ oddsExchanges: { id: 2, matchedAmount } });
		await showOrder(2, "Order");
		expect(OddsExchange.instance(2).matchedAmount).toBe(matchedAmount);
		document.querySelector("kv-modal")?.remove();
	}
});

test("an order that can't be had opens nothing, and says so", async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	server.reply = () => Response.json({}, { status: 404 });
	await showOrder(1, "Order");
	expect(document.querySelector("kv-modal")).toBeNull();
	const toast = document.querySelector("kv-notification");
	// This is the text for unknown failures from the setup above, as the reply has an empty body.
	expect(toast?.textContent).toBe("Not there.");
	toast?.remove();
});
