/*
 * Runs the `kv-books` element in a browser: the tests build books, press prices inside the shadow
 * root and check the texts, highlights and slip that follow. `show` places the elements and plays
 * their host, handing the slip that one of them tells to all. The English texts, the match and
 * both players are shared by the tests, so one that changes the language must put it back. Books
 * are built anew in each test, because some tests change them.
 */
import { beforeAll, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/books.json";
import norwegian from "../../../../sandbox/texts/no/books.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { book } from "../../lib/testing/book";
import { match } from "../../lib/testing/match";
import { RealPlayer } from "../../models";
import { Bet, BetSlip } from "../../models/betting";
import type { Book } from "../../models/book";
import { sharedSlip } from "../../services/shared-slip";
import type { Books } from "./books";
import "./books";

beforeAll(() => useTexts({ books: texts }));

const game = match("football", { teams: ["Wexham", "Fjord"] });
/**
 * The home team's id comes first; the expected texts rely on Wexham being at home.
 */
const [home, away] = game.realTeamIds ?? [];
const realMatchId = game.id;
const player = RealPlayer.create({
	id: 301,
	firstName: "Luca",
	lastName: "Rossi",
});
const rival = RealPlayer.create({
	id: 302,
	firstName: "Ivo",
	lastName: "Berg",
});

const about = (realPlayer: RealPlayer, odds: number, more = {}) => ({
	odds,
	realMatchId,
	realPlayerId: realPlayer.id,
	...more,
});
/**
 * The list starts with the away team and ends with the draw, so home, draw, away on the page can
 * only come from sorting.
 */
const winner = () =>
	book("match", "goals", [
		{ odds: 3.4, realMatchId, realTeamId: away },
		{ odds: 2.1, realMatchId, realTeamId: home },
		{ odds: 3, realMatchId, draw: true },
	]);
/**
 * For goals only the `over` price gets a button, so the fixed 2 of the other one never shows.
 */
const scores = (value: number, odds: number) =>
	book("pivot", "goals", [
		about(player, odds, { value, over: true }),
		about(player, 2, { value, over: false }),
	]);

/** Elements that share one slip, as their host has them do it. */
async function show(...lists: { books: Book[]; isMatch?: boolean }[]) {
	// Stands for the host's own state: the handler from `sharedSlip` works on this object, and the
	// tests read the slip from it.
	const host: { slip?: BetSlip | undefined } = {};
	const elements: Books[] = [];
	for (const { books, isMatch } of lists) {
		const element = await place<Books>("<kv-books></kv-books>");
		element.addEventListener("slipChanged", (event) => {
			sharedSlip(host)["(slipChanged)"](event);
			// Without this the other elements would keep their old highlights, and their next pick
			// would start from an outdated slip.
			for (const one of elements) one.slip = host.slip;
		});
		elements.push(element);
		// With `matchBooks` the element leaves out books about players; with a player his own
		// prices come first.
		if (isMatch) element.matchBooks = true;
		else element.player = player;
		element.match = game;
		element.books = books;
	}
	await frames(3);
	// Looked up anew at each call, in the order of the lists, so an index counts on from one
	// element into the next.
	const buttons = () =>
		elements.flatMap(({ shadowRoot }) => [
			...(shadowRoot?.querySelectorAll<HTMLElement>("[aria-pressed]") ?? []),
		]);
	// Presses the first button that contains the text. If there is none, nothing happens, and only
	// a later expectation fails.
	const tap = async (text: string) => {
		buttons()
			.find((one) => one.textContent?.includes(text))
			?.click();
		await frames(4);
	};
	const picked = () =>
		buttons().flatMap((one) =>
			one.ariaPressed === "true" ? one.textContent : [],
		);
	const prices = () => host.slip?.bets.map(({ odds }) => odds?.odds);
	return { buttons, elements, host, picked, prices, tap };
}

test("what is picked anywhere makes one slip, with one bet for each book and player", async () => {
	// Other tests leave slips and bets behind, so only the difference from these counts means
	// anything.
	const before = [BetSlip.all.length, Bet.all.length];
	const { elements, host, picked, prices, tap } = await show(
		{ books: [winner()], isMatch: true },
		{ books: [scores(1, 1.8), scores(2, 4.5)] },
	);
	await tap("2.10");
	// Each later pick makes a new slip, so the 12 is still there at the end only if it is carried
	// over every time.
	if (host.slip) host.slip.stake = 12;
	await tap("1.80");
	// Both books are about goals of the same player, so 4.50 drops 1.80, while the match's 2.10
	// stays.
	await tap("4.50");
	expect(prices()).toEqual([2.1, 4.5]);
	expect(host.slip?.stake).toBe(12);
	expect(picked()).toEqual(["Wexham2.10", "Yes4.50"]);
	// Another price of the same book takes the place of the first.
	await tap("3.40");
	// Sorted, because the replaced price goes to the end of the picks: the slip now holds 4.5
	// before 3.4.
	expect(prices()?.toSorted()).toEqual([3.4, 4.5]);
	// The last one that is taken back leaves an empty slip.
	await tap("3.40");
	await tap("4.50");
	expect(prices()).toEqual([]);
	expect(picked()).toEqual([]);
	// Nothing stays behind that would count as a stake.
	expect([BetSlip.all.length, Bet.all.length]).toEqual([
		(before[0] ?? 0) + 1,
		before[1],
	]);
	for (const element of elements) await expectAccessible(element);
});

// Without the check for a second click, the first would pick the price and the second take it
// back.
test("a double click picks once", async () => {
	const { buttons, picked } = await show({ books: [winner()], isMatch: true });
	const [price] = buttons() as [HTMLElement];
	await userEvent.dblClick(price);
	await frames(3);
	expect(picked()).toEqual([price.textContent]);
});

test("prices that come late, without the slip, leave it as it is", async () => {
	const { host, picked, prices, tap } = await show({
		books: [winner()],
		isMatch: true,
	});
	await tap("2.10");
	const { "(slipChanged)": hear } = sharedSlip(host);
	// Made by hand, because the listener has to be there before the element enters the page and
	// tells its slip.
	const late = document.createElement("kv-books");
	const heard: unknown[] = [];
	late.addEventListener("slipChanged", (event) => {
		heard.push(event.slip);
		hear(event);
	});
	document.body.append(late);
	await frames(3);
	late.remove();
	// The new element has no slip and says so once; the host must not take that for an order to
	// clear its own.
	expect(heard).toEqual([undefined]);
	expect([prices(), picked()]).toEqual([[2.1], ["Wexham2.10"]]);
});

test("a slip that the host clears or changes takes its highlights along; one being placed stays", async () => {
	const { elements, host, picked, tap } = await show({
		books: [winner()],
		isMatch: true,
	});
	const [element] = elements;
	await tap("3.00");
	expect(picked()).toEqual(["Draw3.00"]);
	// While this is set, `addTo` returns before it changes anything, so the press on 2.10 has no
	// effect.
	if (host.slip) host.slip.$isSubmitting = true;
	await tap("2.10");
	expect(picked()).toEqual(["Draw3.00"]);
	if (element) element.slip = undefined;
	await frames(3);
	expect(picked()).toEqual([]);
});

test("the match's books come in their order, the home team first and the away team last", async () => {
	const line = (game: "total" | "pivot") =>
		book("total" === game ? "total" : "pivot", "goals", [
			{ odds: 1.9, realMatchId, value: 3, over: false },
			{ odds: 1.95, realMatchId, value: 3, over: true },
		]);
	const { buttons } = await show({
		books: [line("total"), line("pivot"), scores(1, 7), winner()],
		isMatch: true,
	});
	expect(buttons().map((one) => one.textContent)).toEqual([
		"Wexham2.10",
		"Draw3.00",
		"Fjord3.40",
		"Over 2.5 goals1.95",
		"Under 2.5 goals1.90",
		"Over 2.5 goals1.95",
		"Under 2.5 goals1.90",
	]);
	// The change comes while the element is on the page, which has to redraw its labels without
	// being placed again.
	await useTexts({ books: norwegian });
	onTestFinished(() => useTexts({ books: texts }));
	await frames();
	expect(buttons()[3]?.textContent).toBe("Over 2.5 mål1.95");
});

// The line is the value less a half: -1 gives -1.5, 2 gives 1.5 and 0 gives -0.5. The third book
// has no values, so its title asks for the winner and its labels are bare names.
test("a handicap says what it is in; without a line there is none", async () => {
	const handicap = (event: "goals" | "yellow_card", values: number[]) =>
		book("duel", event, [
			{ odds: 3.6, realMatchId, realTeamId: home, value: values[0] },
			{ odds: 1.3, realMatchId, realTeamId: away, value: values[1] },
		]);
	const { elements } = await show({
		books: [
			handicap("goals", [-1, 2]),
			handicap("yellow_card", [1, 0]),
			handicap("goals", []),
		],
		isMatch: true,
	});
	const parts = elements[0]?.shadowRoot?.querySelectorAll("h4, .label");
	expect([...(parts ?? [])].map((one) => one.textContent)).toEqual([
		...["Handicap", "Wexham -1.5", "Fjord 1.5"],
		...["Handicap: yellow cards", "Wexham 0.5", "Fjord -0.5"],
		...["Who wins?", "Wexham", "Fjord"],
	]);
});

// The player of the element comes first although the list starts with his rival. Closed prices
// show a lock in place of the number, hence the bare names.
test("a duel shows who plays whom; a closed price can't be picked", async () => {
	const duel = book("duel", "points", [
		about(rival, 1.7),
		about(player, 2.2),
		{ odds: 9, realMatchId, draw: true },
	]);
	const closed = winner();
	closed.disabled = true;
	const { buttons, elements } = await show(
		{ books: [duel] },
		{ books: [closed], isMatch: true },
	);
	expect(buttons().map((one) => one.textContent)).toEqual([
		"Luca Rossi 2.20",
		"Draw 9.00",
		"Ivo Berg 1.70",
		"Wexham",
		"Draw",
		"Fjord",
	]);
	expect(
		buttons()
			.slice(3)
			.every((one) => one.matches(":disabled")),
	).toBe(true);
	const heard: unknown[] = [];
	elements[0]?.addEventListener("show:real-player", ({ realPlayer }) =>
		heard.push(realPlayer),
	);
	// This button lies beside the one that picks, so the press tells the player and leaves the
	// slip undefined.
	elements[0]?.shadowRoot?.querySelector<HTMLElement>(".info")?.click();
	expect(heard).toEqual([player]);
	expect(elements[0]?.slip).toBeUndefined();
});

// The first row reads label, price, "vs", label, price without spaces. The second has no "vs",
// since only one of its two prices is shown.
test("whoever picks a line sees what stands against it; that a player scores stands alone", async () => {
	const line = book("pivot", "points", [
		about(player, 1.9, { value: 8, over: false }),
		about(player, 1.8, { value: 8, over: true }),
	]);
	const { elements } = await show({ books: [line, scores(1, 1.7)] });
	const rows = elements[0]?.shadowRoot?.querySelectorAll(".prices") ?? [];
	expect([...rows].map(({ textContent }) => textContent)).toEqual([
		"Over 7.51.80vsUnder 7.51.90",
		"Yes1.70",
	]);
});

test("a price that moves says so", async () => {
	const one = winner();
	const { buttons, elements } = await show({ books: [one], isMatch: true });
	const [odds] = one.odds;
	if (odds) odds.odds = 3.6;
	// The arrow needs two drawings: `show` made the first with 3.40, and this one finds 3.60 for
	// the same odds.
	elements[0]?.render();
	await frames();
	expect(buttons()[2]?.textContent).toBe("Fjord3.60▴");
	expect(buttons()[2]?.matches(".moved")).toBe(true);
});
