/*
 * Places the list with four books, of the games pivot, duel, match and pivot, and checks which of
 * them appear, in what order and under which titles. `placeList` returns `shown` as places in that
 * array, so [2, 1, 0, 3] means the match, then the duel, then both pivots. `titles` and `shown`
 * are taken once after the first rendering, while `all` queries anew with each call.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/moxley_exchanges.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { exchangeBook, fixture } from "../../lib/testing/exchange";
import emitter from "../../services/emitter";
import { ROUTER } from "../../services/router";
import type { MoxleyExchanges } from "./moxley-exchanges";
import "./moxley-exchanges";

beforeEach(async () => {
	// The first test looks for wallet requests, so those of earlier tests must not count.
	server.requests = [];
	await useTexts({ moxley_exchanges: texts });
});

async function placeList(attributes: object) {
	const { match, season } = fixture();
	const books = (["pivot", "duel", "match", "pivot"] as const).map((game) =>
		exchangeBook(match, game),
	);
	const answer = {
		books: books.map(({ id }) => ({ id })),
		odds: [],
		oddsExchanges: [],
	};
	// Copies the answer at the moment of each request, so a later change to `answer` reaches the
	// next one.
	server.reply = () => structuredClone(answer);
	const main = await place("<div></div>");
	// The first pivot is the chosen book unless a test says otherwise. It matters once `filter` is
	// set.
	const list = e("kv-moxley-exchanges", {
		...{ season, match, round: 12, book: books[0], ...attributes },
	}) as MoxleyExchanges;
	main.append(list);
	const all = (selector: string) => [
		...(list.shadowRoot?.querySelectorAll(selector) ?? []),
	];
	// The books come with an answer, so there are none right after the list is attached.
	await vi.waitUntil(() => all("kv-exchange-book").length);
	return {
		...{ all, answer, list, main },
		titles: all(".title").map(({ textContent }) => textContent),
		shown: all("kv-exchange-book").map((element) =>
			books.findIndex((book) => String(book) === element.getAttribute("book")),
		),
	};
}

test("guests see all books by their kind, matches first", async () => {
	const { shown, titles } = await placeList({ short: true });
	expect(titles).toEqual([
		texts.exchange_bets,
		"match",
		texts["2_way_duels"],
		"pivot",
	]);
	expect(shown).toEqual([2, 1, 0, 3]);
	expect(server.requests.filter(({ url }) => /wallet/.test(url))).toEqual([]);
});

test("who comes back sees the markets of this moment", async () => {
	const { all, answer, list, main } = await placeList({ short: true });
	list.remove();
	// Takes away the last pivot while the list is detached. Attaching it loads again, and four
	// books become three.
	answer.books.pop();
	main.append(list);
	await vi.waitUntil(() => all("kv-exchange-book").length === 3);
});

test("a chosen book stands above its like, and another league leads to the list", async () => {
	const { shown, titles } = await placeList({ filter: true });
	expect(titles).toEqual([
		expect.stringMatching(/^Lena +Ek$/),
		texts["other-books"],
	]);
	// The chosen pivot and the other one. Match and duel are of another game and left out.
	expect(shown).toEqual([0, 3]);
	// Keeps the test page from being routed away, and records the call.
	const go = vi.spyOn(ROUTER, "go").mockReturnValue(undefined);
	const { season } = fixture();
	// The list was placed without `short`. A short one would ignore this event.
	emitter.emit("back-to-short-view", { season });
	await frames();
	expect(go.mock.calls).toEqual([["moxley-exchange", { season: season.id }]]);
});
