/*
 * Checks the exchange book in a browser: how it names and sorts outcomes, how orders are chosen
 * and given up, and above all when it asks the services again and what it does with the answer.
 * The web socket is replaced by a set of listeners, so a test spreads news itself, and the fake
 * server's log shows how many requests came of it. One helper places a single book whose orders
 * exist on this side already; another makes three books of a season whose orders are known to the
 * server alone until an answer brings them. Since listeners and the log are shared, the order of
 * steps within a test matters: news first, then the wait for prices, then the count.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import books from "../../../../sandbox/texts/en/books.json";
import exchange_book from "../../../../sandbox/texts/en/exchange_book.json";
import moxley_exch_details from "../../../../sandbox/texts/en/moxley_exch_details.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	quickHand,
	useTexts,
} from "../../lib/testing";
import { exchangeBook, fixture, order } from "../../lib/testing/exchange";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { OddsExchange } from "../../models/odds-exchange";
import { RealMatch } from "../../models/real-match";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import webSocket from "../../services/live/web-socket";
import type { ExchangeBook } from "./exchange-book";
import "./exchange-book";

/**
 * Taken from the parameter of exchangeBook, so that it follows the games known there.
 */
type Game = Parameters<typeof exchangeBook>[1];

/**
 * Ids are enough, because the records were already made by exchangeBook() and order(). What
 * matters is which orders are named: one that is left out is taken to be gone.
 */
const answer = (book: Book, orders: readonly OddsExchange[]) => ({
	oddsExchanges: orders.map(({ id, oddsId }) => ({ id, oddsId })),
	odds: book.odds.map(({ id }) => ({ id })),
});

/** Whoever listens to the news of the exchange. */
const listeners = new Set<() => void>();
/**
 * Calls whoever is listening at this moment; a book that has left the page must no longer be among
 * them.
 */
const tellNews = () => {
	for (const listener of listeners) listener();
};
// Catches the news of the exchange and ignores other names. Like its counterpart below, it returns
// the socket, so that calls can be chained.
vi.spyOn(webSocket, "on").mockImplementation((name, callback) => {
	if (name === "exchange:reload") listeners.add(callback as () => void);
	return webSocket;
});
// Finds the listener by identity, so it has to be given the same function that was passed to "on".
vi.spyOn(webSocket, "off").mockImplementation((_name, callback) => {
	listeners.delete(callback as () => void);
	return webSocket;
});

beforeEach(async () => {
	server.requests = [];
	await useTexts({
		books,
		moxley_exch_details,
		create_odds_exchanges: { back: "Back", lay: "Lay", draw: "Draw" },
		exchange_book,
	});
});

/**
 * Places one book with three open orders: two on the first outcome, one on the second. The
 * functions it returns read the page anew at each call, so they can be polled.
 */
async function placeBook(game?: Game, startsAt?: number) {
	const { match, season } = fixture();
	if (startsAt) Object.assign(match, { startTime: startsAt });
	const book = exchangeBook(match, game);
	// Leaves out the away side, so that the home side and the draw remain. In a game whose
	// outcomes have no team, all of them pass, and the first two get the orders whatever they
	// mean.
	const [home, draw] = book.odds.filter(
		(odds) => !odds.realTeamId || odds.isHome,
	) as [Odds, Odds];
	const orders = [
		...order(home, [
			["lay", 2.4, 50],
			["lay", 2.2, 20],
		]),
		...order(draw, [["lay", 3.3, 10]]),
	];
	server.reply = () => answer(book, orders);
	const main = await place("<div></div>");
	// The book has its properties before it enters the page, so its first load already knows what
	// to ask for.
	const element = e("kv-exchange-book", {
		...{ book, match, season, balance: "100" },
	}) as ExchangeBook;
	main.append(element);
	await frames(3);
	const lines = () =>
		element.forms.map((form) => form.shadowRoot as ShadowRoot);
	return {
		book,
		element,
		home,
		orders,
		headings: () =>
			[...(element.shadowRoot?.querySelectorAll(".heading") ?? [])].map(
				({ textContent }) => textContent?.replace(/\s+/g, " "),
			),
		names: () =>
			lines().map((line) => line.querySelector(".name b")?.textContent),
		prices: (line = 0) =>
			[...(lines()[line]?.querySelectorAll(".price") ?? [])].map(
				({ textContent }) => textContent,
			),
	};
}

// A match and a duel have one heading over three outcomes. The pivot has one for each number of
// points, 1.5 and 2.5, with an over and an under below each.
test.each<[Game, string[], string[]]>([
	["match", ["Pinara vs Northfield"], ["Pinara", "Draw", "Northfield"]],
	["duel", ["J. Lind vs M. Ré"], ["Jonas Lind", "Draw", "Mateo Ré"]],
	[
		"pivot",
		["Lena Ek for Over/Under 1.5 points", "Lena Ek for Over/Under 2.5 points"],
		[
			"Over 1.5 points",
			"Under 1.5 points",
			"Over 2.5 points",
			"Under 2.5 points",
		],
	],
])(
	"a book on a %s names its sides and outcomes",
	async (game, titles, outcomes) => {
		const { element, headings, names } = await placeBook(game);
		expect(headings()).toEqual(titles);
		expect(names()).toEqual(outcomes);
		await expectAccessible(element);
	},
);

// With three others the draw comes third, with two it comes second. Without a draw the order given
// is kept: the odds with id 2 stay before those with id 1.
test("the draw stands behind the second of three", () => {
	const element = e("kv-exchange-book") as ExchangeBook;
	const draw = { draw: true };
	const sorted = (...odds: object[]) => element.sortOdds(odds as Odds[]);
	const [a, b, c] = [{ id: 1 }, { id: 2 }, { id: 3 }];
	expect(sorted(draw, a, b, c)).toEqual([a, b, draw, c]);
	expect(sorted(a, b, draw)).toEqual([a, draw, b]);
	expect(sorted(b, a)).toEqual([b, a]);
});

test("one order at a time is written in a book", async () => {
	const { element } = await placeBook();
	const [home, draw] = element.forms;
	home?.selectExchange(undefined, "back", 0);
	// Place 0 is the highest of the lay orders, 2.4 and not 2.2, although the page lists 2.2
	// first.
	expect(home?.selected.odds).toBe(2.4);
	draw?.selectExchange(undefined, "back", 0);
	// Choosing a price in the second form has emptied the first.
	expect([home?.selected, draw?.selected.odds]).toEqual([{}, 3.3]);
});

test("the second half of a double click presses nothing that moves up when a form closes", async () => {
	const { element } = await placeBook();
	const [home] = element.forms;
	home?.selectExchange(undefined, "back", 0);
	await frames();
	const [cancel] = home?.shadowRoot?.querySelectorAll(".buttons > *") ?? [];
	const hand = quickHand(cancel as HTMLElement);
	hand.press();
	await frames();
	expect(home?.selected).toEqual({});
	// Listens only after the first press has closed the form, so it counts just the presses that
	// follow: the quick one is swallowed, the one after a wait gets through.
	const pressed = vi.fn();
	element.shadowRoot?.addEventListener("click", pressed);
	hand.press();
	expect(pressed).not.toHaveBeenCalled();
	hand.wait();
	hand.press();
	expect(pressed).toHaveBeenCalledOnce();
});

test("who is refused an order sees what is open by now", async () => {
	// Only the middle of the three parts separated by dots is filled; it says that user 5 is
	// signed in.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	vi.spyOn(console, "warn").mockReturnValue();
	const { book, element, orders, prices } = await placeBook();
	// The order is refused, and from now on reads leave out the first order, at 2.4. The price 2.2
	// alone can thus only come from a load after the refusal.
	server.reply = ({ method }) =>
		method === "POST"
			? Response.json({ message: "closed" }, { status: 422 })
			: answer(book, orders.slice(1));
	const [home] = element.forms;
	home?.selectExchange(undefined, "back", 0);
	await home?.submit();
	await vi.waitFor(() => expect(prices()).toEqual(["2.2"]));
});

test("however fast news come, one load follows the other, and what is gone leaves", async () => {
	const { book, element, home, orders, prices } = await placeBook();
	expect(prices()).toEqual(["2.2", "2.4"]);
	// Keeps each request open until the test answers it, which makes the overlap of news and loads
	// exact.
	const answers: ((reply: object) => void)[] = [];
	server.requests = [];
	server.reply = () => new Promise<object>((resolve) => answers.push(resolve));
	const tellMuch = () => {
		// Fifty pieces of news lead to one request. The fifty told while it is under way lead to
		// one more, sent when the first is answered.
		for (let news = 0; news < 50; news++) tellNews();
	};
	tellMuch();
	await vi.waitFor(() => expect(answers).toHaveLength(1));
	expect(server.requests[0]?.url).toContain(`book_id=${book.id}`);
	tellMuch();
	// It was placed after the services had been asked, so that their answer doesn't know it.
	const [late] = order(home, [["lay", 2.5, 5]]);
	// This answer lacks the order at 2.4, which leaves. It lacks the one at 2.5 as well, but that
	// was placed after the question and therefore stays.
	answers[0]?.(answer(book, orders.slice(1)));
	await vi.waitFor(() => expect(answers).toHaveLength(2));
	await frames();
	expect(prices()).toEqual(["2.2", "2.5"]);
	// Leaves out both early orders on the home side and names the late one, so 2.5 remains.
	answers[1]?.(answer(book, [...orders.slice(2), late as OddsExchange]));
	await vi.waitFor(() => expect(prices()).toEqual(["2.5"]));
	expect(server.requests).toHaveLength(2);

	// Nobody says again what was said while the connection was gone.
	emitter.emit("socket:reload", { timeout: true });
	// The return of the connection counts as news: the book loads once more without having been
	// told anything.
	emitter.emit("socket:return");
	await vi.waitFor(() => expect(answers).toHaveLength(3));
	answers[2]?.(answer(book, []));
	await vi.waitFor(() => expect(prices()).toEqual([]));

	// A book that was removed has stopped listening, so the count stays at three.
	element.remove();
	tellNews();
	await frames();
	expect(server.requests).toHaveLength(3);
});

/** Three books of a season beside one another, with the orders that its services know. */
async function placeMarket() {
	const { match, season } = fixture();
	const books = [1, 2, 3].map(() => exchangeBook(match));
	// If the last book has id 6, the orders are numbered from 6000 on, so the orders of a later
	// market with higher book ids don't run into these.
	let lastId = (books[2]?.id ?? 0) * 1000;
	// Tests change this set and the list of orders directly; the next reply is built from what
	// they hold then.
	const open = new Set(books);
	const orders: object[] = [];
	// The order goes to the first outcome of the book at that place, counted from 0. It shows on
	// the page only after a load.
	const add = (place: number, odds: number) =>
		orders.push({
			...{ id: lastId++, type: "lay", odds, stake: 5, status: "pending" },
			oddsId: books[place]?.odds[0]?.id,
		});
	for (const place of books.keys()) add(place, 2);
	server.reply = () => {
		const odds = [...open].flatMap((book) =>
			book.odds.map(({ id }) => ({ id, bookId: book.id })),
		);
		const isOpen = (order: object) =>
			odds.some(({ id }) => id === Reflect.get(order, "oddsId"));
		// A copy, so that the page and the server's list don't share objects and later changes
		// reach the page through an answer only.
		return structuredClone({
			books: [...open].map(({ id }) => ({ id, disabled: false })),
			odds,
			oddsExchanges: orders.filter(isOpen),
		});
	};
	const main = await place("<div></div>");
	// Made but not placed: each test decides which books enter the page, and when.
	const elements = books.map(
		(book) => e("kv-exchange-book", { book, match, season }) as ExchangeBook,
	);
	const all = (selector: string) =>
		elements.map((element) => [
			...(element.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
		]);
	return {
		...{ add, all, books, elements, main, open, orders },
		/** Waits for the prices of each book, and gives how often the services were asked since the last call. */
		async prices(...expected: number[][]) {
			// A book that isn't on the page yet counts as one without prices.
			const shown = () =>
				elements.map(({ forms }) =>
					forms.flatMap(({ shadowRoot }) =>
						[...(shadowRoot?.querySelectorAll(".price") ?? [])].map((price) =>
							Number(price.textContent),
						),
					),
				);
			await vi.waitFor(() => expect(shown()).toEqual(expected));
			// Empties the log as well, so each count covers only what happened since the one
			// before.
			return server.requests.splice(0).length;
		},
	};
}

test("all books of a season share each request, and a hidden page asks when somebody looks", async () => {
	const { add, elements, main, orders, prices } = await placeMarket();
	main.append(...elements.slice(0, 2));
	expect(await prices([2], [2], [])).toBe(1);
	add(1, 3);
	// Takes away the order at 2 of the first book, while the second gains one at 3. A single
	// request has to bring both changes.
	orders.shift();
	tellNews();
	expect(await prices([], [2, 3], [])).toBe(1);

	const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
	add(0, 4);
	tellNews();
	tellNews();
	// There is nothing to wait for when no request is expected, so some real time has to pass
	// before the count of 0 means anything.
	await new Promise((resolve) => setTimeout(resolve, 100));
	expect(await prices([], [2, 3], [])).toBe(0);
	hidden.mockRestore();
	// The page must count as visible before the event is sent. The two pieces of news that were
	// missed then cost one request.
	document.dispatchEvent(new Event("visibilitychange"));
	expect(await prices([4], [2, 3], [])).toBe(1);

	// What is under way was asked before anybody knew of the third book.
	const { reply } = server;
	let answer = () => {};
	server.reply = (request) => {
		// Worked out when the request arrives, so this answer lacks the order at 5 that is added
		// afterwards, however late it is given.
		const known = reply(request);
		return new Promise((resolve) => {
			answer = () => resolve(known);
		});
	};
	tellNews();
	await vi.waitFor(() => expect(server.requests).toHaveLength(1));
	add(2, 5);
	main.append(...elements.slice(2));
	await frames(2);
	// Set back before the held answer is released, so that the request that follows is answered at
	// once. Together they make the two that are counted.
	server.reply = reply;
	answer();
	expect(await prices([4], [2, 3], [2, 5])).toBe(2);
});

test("a closed market has no prices until it opens again", async () => {
	const { books, elements, main, open, prices } = await placeMarket();
	main.append(...elements);
	await prices([2], [2], [2]);
	// The answer then names neither the book nor its odds, and its prices go while those of the
	// other two stay.
	open.delete(books[0] as Book);
	tellNews();
	await prices([], [2], [2]);
	// An answer without a single book must empty the page too, and not pass for one that says
	// nothing.
	open.clear();
	tellNews();
	await prices([], [], []);
	// The orders were never taken from the list, only held back, so the same prices return.
	for (const book of books) open.add(book);
	tellNews();
	await prices([2], [2], [2]);
});

test("when its match begins, a market takes no more orders, though nobody says so", async () => {
	config.spreadSeconds = 0;
	// The match begins a tenth of a second after it is set up: long enough to see the cells
	// enabled and to open a form.
	const { element } = await placeBook("match", Date.now() + 100);
	const cells = () =>
		element.forms.flatMap(({ shadowRoot }) => [
			...(shadowRoot?.querySelectorAll<HTMLButtonElement>(".cell") ?? []),
		]);
	expect(cells().some(({ disabled }) => disabled)).toBe(false);
	// Opens an order before the match begins, so that there is one to give up once the market is
	// closed.
	cells()[0]?.click();
	server.reply = () => ({ oddsExchanges: [], odds: [] });
	await vi.waitFor(() =>
		expect(cells().every(({ disabled }) => disabled)).toBe(true),
	);
	expect(element.shadowRoot?.querySelector("[role=status]")?.textContent).toBe(
		exchange_book.closed,
	);
	// Who gives up his order then has no price to go back to.
	const [cancel] = element.forms.flatMap(({ shadowRoot }) => [
		...(shadowRoot?.querySelectorAll<HTMLElement>(".buttons > *") ?? []),
	]);
	// Focus would normally return to the price that was chosen. All cells are disabled by now, so
	// the book itself takes it and the keyboard keeps its place.
	cancel?.focus();
	cancel?.click();
	await expect.poll(() => document.activeElement).toBe(element);

	server.requests = [];
	// Another match takes the place of the one that has begun, and the book asks once more without
	// any news.
	element.match = RealMatch.create({ startTime: Date.now() + 100 });
	await vi.waitFor(() => expect(server.requests).toHaveLength(1));
});

test("a failure leaves the prices, and one press tries again for all books", async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	const { add, all, elements, main, prices } = await placeMarket();
	main.append(...elements);
	await prices([2], [2], [2]);
	const { reply } = server;
	server.reply = () => Response.json({}, { status: 500 });
	// Added while the server fails, so the price 3 can only appear after a load that succeeds.
	add(2, 3);
	tellNews();
	const failures = () => all(".failure").flat();
	await vi.waitFor(() => expect(failures()).toHaveLength(3));
	// One failed request is reported in all three books, and each keeps the prices it had.
	expect(await prices([2], [2], [2])).toBe(1);
	server.reply = reply;
	// Pressed in the first book alone, yet the third gets its new price and the message leaves all
	// of them, with one request for the whole season.
	all(".failure kv-button")[0]?.[0]?.click();
	expect(await prices([2], [2], [2, 3])).toBe(1);
	expect(failures()).toEqual([]);
});
