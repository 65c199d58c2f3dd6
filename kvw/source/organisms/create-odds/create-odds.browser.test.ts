/*
 * Draws `kv-create-odds` in a real browser page, presses its buttons as an operator would, and
 * checks what shows, what is sent and what the other parts of the page hear. Model records are
 * made directly, and a stubbed server answers reads with their ids. The list `stored` decides
 * which books the page finds, so a test fills it before it calls `show()`, and tells `serve()` how
 * writes end before it presses the button that sends them. `written()` then gives the requests
 * that weren't reads. Presses and drawing are followed by a set number of frames, slower results
 * by polling.
 */
import "../../lib/model/testing";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import book from "../../../../sandbox/texts/en/book.json";
import books from "../../../../sandbox/texts/en/books.json";
import create_duels from "../../../../sandbox/texts/en/create_duels.json";
import create_odds from "../../../../sandbox/texts/en/create_odds.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import odd_details from "../../../../sandbox/texts/en/odd-details.json";
import promptTexts from "../../../../sandbox/texts/en/prompt.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import { server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	quickHand,
	useTexts,
} from "../../lib/testing";
import { match as makeMatch, seasonOf } from "../../lib/testing/match";
import { Bet, BetSlip, Book, Odds } from "../../models/betting";
import { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { RealTeamMembership } from "../../models/real-team-membership";
import emitter from "../../services/emitter";
import { focusedElement } from "../../services/overlays/focus";
import type { CreateOdds } from "./create-odds";
import "./create-odds";

const match = makeMatch("football", {
	teams: ["Wexham Rovers", "Fjord FK"],
	gameweek: 2,
});
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 3,
	lastRound: 1,
	nextRound: 2,
	nextMatchId: match.id,
});

/**
 * The index picks the side: Lind and Koné (0 and 2) play for the first team, Marín (1) for the
 * second. Player and line-up entry share an id, 410000 to 410002, which stays clear of the ids
 * counted from 420000.
 */
const entries = ["Lind", "Marín", "Koné"].map((lastName, index) => {
	const id = 410_000 + index;
	RealPlayer.create({ id, firstName: "Jo", lastName });
	return RealPlayerMatchStat.create({
		id,
		realPlayerId: id,
		realTeamId: match.teams[index % 2]?.id,
		realMatchId: match.id,
		seasonId: season.id,
		position: "forward",
		lineup: "confirmed",
	});
});

let ids = 420_000;

/** Books as the server has them: their ids, and those of their odds. */
let stored: Book[] = [];

/**
 * Saves a book on both sides: as a model record and in the list that reads of `/books` answer
 * from. Ids above 0 matter here, since the page takes a book with an id below 0 for one that isn't
 * saved.
 */
function store(terms: object, ...outcomes: object[]): Book {
	const one = Book.create({ id: ids++, isExchange: false, ...terms });
	for (const outcome of outcomes)
		Odds.create({ id: ids++, book: one, realMatch: match, ...outcome });
	stored.push(one);
	return one;
}

const [home, away] = match.teams;

/**
 * Starts the list anew, so books of earlier tests aren't listed again although their records may
 * still exist. It has to run before any further `store()` of the same test.
 */
function storeAll() {
	stored = [];
	const result = store(
		{ game: "match", event: "goals" },
		{ realTeam: home, odds: 2.1 },
		{ draw: true, odds: 3.3 },
		{ realTeam: away, odds: 3.4 },
	);
	// Two lines for Jo Lind, each with an over and an under. The values 3, 3, 5, 5 give the rows
	// 0, 0, 2, 2, so `lines.odds[1]` is the under of the first line.
	const lines = store(
		{ game: "range", event: "points" },
		...[3, 3, 5, 5].map((value, index) => ({
			realPlayer: entries[0]?.realPlayer,
			value,
			row: value === 3 ? 0 : 2,
			over: index % 2 === 0,
			odds: 1.9,
		})),
	);
	return { result, lines };
}

const refused = (message: string) =>
	Response.json({ message }, { status: 422 });

/** Answers reads, and writes with what the test says. */
function serve(write: (method: string, url: string) => object = () => ({})) {
	// What is neither a write, nor books, nor this match is answered as if the leagues were asked
	// for. Reads give ids alone, because the records with those ids exist already.
	server.reply = ({ method, url }) => {
		if (method !== "GET") return write(method, url);
		if (url.includes("/books"))
			return { books: stored.map(({ id }) => ({ id })) };
		if (url.includes(`/real_matches/${match.id}`))
			return { realPlayerMatchStats: entries.map(({ id }) => ({ id })) };
		return {
			realMatches: [{ id: match.id }],
			seasons: [{ id: season.id }],
			currentGameweek: 2,
		};
	};
}

beforeAll(() =>
	useTexts({
		book,
		books,
		create_duels,
		create_odds,
		failure,
		"odd-details": odd_details,
		prompt: promptTexts,
		sport_rules,
	}),
);
// The call without arguments makes writes succeed again with an empty answer. Otherwise a refusal
// that the previous test has set would go on into the next one.
beforeEach(async () => {
	await page.viewport(1440, 900);
	server.requests = [];
	serve();
});

// The tests search the whole document for these two, so a message left over would be found by the
// next test.
afterEach(() => {
	for (const one of document.querySelectorAll("kv-modal, kv-notification"))
		one.remove();
});

async function show({ id, seasonId } = match) {
	const element = await place<CreateOdds>(
		`<kv-create-odds season="${seasonId}" round="2" match="${id}"></kv-create-odds>`,
	);
	await frames(8);
	return element;
}

const button = (name: string, index = 0) =>
	page.getByRole("button", { name }).nth(index);
/** The duel lies over the page's end: a press doesn't wait until nothing is in its way. */
const press = async (name: string, index = 0) => {
	await expect.element(button(name, index)).toBeInTheDocument();
	// A click on the element itself takes no account of what covers it, unlike one through the
	// locator. That is why the line above first waits until the button exists.
	(button(name, index).element() as HTMLElement).click();
	await frames(6);
};
const expectToast = (text: string) =>
	vi.waitFor(() => {
		const toasts = [...document.querySelectorAll("kv-notification")];
		expect(toasts.map(({ textContent }) => textContent)).toContain(text);
	});
/** Beside the button that was pressed, where it covers no field. */
const expectFault = (text: string) =>
	vi.waitFor(() => {
		const found = page.getByText(text).elements();
		expect(found.some((one) => one.matches(".fault"))).toBe(true);
	});
/** Each names whose it is. */
const field = (name: string) =>
	page.getByRole("spinbutton", { name: new RegExp(`^${name}: `) });
/**
 * Counts from the last time that `server.requests` was emptied. Tests empty it halfway to look at
 * the later steps alone.
 */
const written = () => server.requests.filter(({ method }) => method !== "GET");

test("a price is published by a save alone: a failed one keeps it, cancelling forgets it", async () => {
	const { result } = storeAll();
	const element = await show();
	await expectAccessible(element);
	await press("Edit");
	await page.getByLabelText("Price").first().fill("2.5");

	serve(() => refused("book.invalid"));
	await press("Save");
	await expectToast(book.invalid);
	// What is typed is held apart from the record: the field still says 2.5 while the stored price
	// is 2.1. Only cancelling, further down, forgets the 2.5.
	expect(result.odds[0]?.odds).toBe(2.1);
	await expect.element(page.getByLabelText("Price").first()).toHaveValue(2.5);

	await press("Cancel");
	expect(page.getByLabelText("Price").elements()).toEqual([]);
	server.requests = [];
	await press("Edit");
	await press("Save");
	// Nothing has changed, so nothing is sent, and the fields have gone.
	expect(written()).toEqual([]);
	expect(page.getByLabelText("Price").elements()).toEqual([]);
	expect(document.querySelector("kv-notification")).toBeNull();

	await press("Edit");
	// A price of 1 is turned down by the page's own check, before any request. The message
	// therefore stands beside the button and not in a notification.
	await page.getByLabelText("Price").first().fill("1");
	await press("Save");
	await expectFault(book.invalid_odds);
	expect(written()).toEqual([]);
	// The names of the fields that are marked as wrong. Just the home side's is expected, since
	// the draw at 3.3 and the away side at 3.4 are left as they were; typing 1.1 takes the mark
	// away at once.
	const wrong = () =>
		field("Price")
			.elements()
			.flatMap((one) => (one.ariaInvalid ? one.ariaLabel : []));
	expect(wrong()).toEqual([
		`Price: ${books.match_to_win}, ${match.teams[0]?.name}`,
	]);
	await field("Price").first().fill("1.1");
	await frames(2);
	expect(wrong()).toEqual([]);
	// Left unsaved on purpose. A change of match cancels what was typed in its books, so the field
	// must come back with the stored 2.1 and not with this 1.
	await field("Price").first().fill("1");
	// Another match, and back: nothing waits to be published there.
	element.match = undefined;
	await frames(3);
	element.match = match;
	await frames(8);
	await press("Edit");
	await expect.element(page.getByLabelText("Price").first()).toHaveValue(2.1);
});

// Neither round nor match is given, so the element has to choose them itself. The season names
// this match as its next one and 2 as its next round.
test("a league alone begins with its current match", async () => {
	const element = await place<CreateOdds>(
		`<kv-create-odds season="${season.id}"></kv-create-odds>`,
	);
	await vi.waitFor(() => expect(element.match).toBe(match));
	expect(element.round).toBe(2);
});

test("a match without a book begins with one whose prices are still to be set", async () => {
	stored = [];
	await show();
	// Save is there without a press of Edit: the blank book isn't stored yet, and such a book is
	// open for typing from the start.
	await expect.element(button("Save")).toBeInTheDocument();
	const prices = () =>
		field("Price")
			.elements()
			.map((one) => Number((one as HTMLInputElement).value));
	expect(prices()).toEqual([0, 1, 0]);
	await press("Save");
	await expectFault(book.invalid_odds);
	expect(written()).toEqual([]);
});

test("what is typed stays, whichever player's books are opened", async () => {
	storeAll();
	await show();
	await press("Edit");
	await page.getByLabelText("Price").first().fill("2.5");
	await press("Books: Jo Marín");
	await field("Over").fill("1.8");
	await press("Books: Jo Lind");
	// Jo Lind has stored lines, so a new book must be asked for. Jo Marín has none and gets a
	// blank one as soon as his list opens.
	await press("Add a book");
	await field("Over").fill("1.7");
	await press("Books: Jo Marín");
	const over = field("Over");
	await expect.element(over).toHaveValue(1.8);
	await press("Books: Jo Lind");
	await expect.element(over).toHaveValue(1.7);
	// Index 0 would be the Cancel of the match card, which is still open because of the 2.5 typed
	// there. This one belongs to the player's card, and must leave that 2.5 alone.
	await press("Cancel", 1);
	expect(over.elements()).toEqual([]);
	await expect.element(page.getByLabelText("Price").first()).toHaveValue(2.5);
});

test("only what the exchange can show is copied to it", async () => {
	storeAll();
	// A duel whose sides carry the values -1 and 2. It gets no button for a copy, so the one that
	// is counted below belongs to the match result; the player's lines are in a list that is
	// closed.
	store(
		{ game: "duel", event: "goals" },
		{ realTeam: home, value: -1, odds: 3.6 },
		{ realTeam: away, value: 2, odds: 1.3 },
	);
	await show();
	await press("Edit");
	const copies = page.getByRole("button", { name: "Convert to Exchange bet" });
	expect(copies.elements()).toHaveLength(1);
});

test("each price of a book with several lines names its own", async () => {
	storeAll();
	// Lines are stored as whole numbers and read half a point lower: 3 shows as 2.5, and 4 as 3.5.
	store(
		{ game: "total", event: "goals" },
		{ value: 3, over: true, odds: 1.9 },
		{ value: 4, over: true, odds: 3.1 },
		{ value: 4, over: false, odds: 1.3 },
	);
	await show();
	for (const name of ["Over 2.5", "Over 3.5", "Under 3.5"])
		await expect.element(page.getByText(name, { exact: true })).toBeVisible();
});

test("half a line is refused in words: operators type what is stored", async () => {
	storeAll();
	await show();
	await press("Books: Jo Marín");
	// The two prices are good ones, so that the line of 7.5 is all that can be refused.
	for (const [name, value] of [
		["Points", "7.5"],
		["Over", "1.8"],
		["Under", "1.7"],
	] as const)
		await field(name).fill(value);
	await press("Save");
	await expectFault(book.whole_lines);
	expect(written()).toEqual([]);
});

test("a line with bets can't be deleted, and shows as before; one without them goes", async () => {
	const { lines } = storeAll();
	await show();
	await press("Books: Jo Lind");
	await press("Edit", 1);
	serve((method) => (method === "DELETE" ? refused("book.has_bets") : {}));
	// Edit opens the fields of both cards, so the buttons of the match card are counted too. Index
	// 2 is the first line of the points book, the one with row 0. A line goes without a question.
	await press("Delete", 2);
	await expectToast(book.customer_already_placed);
	expect(lines.odds.map(({ row }) => row)).toEqual([0, 0, 2, 2]);

	server.requests = [];
	serve(() => ({ book: { id: lines.id } }));
	await press("Delete", 2);
	// A line is two odds, over and under, and each is deleted by its own request. The book itself
	// is patched after them, with row 2 left.
	expect(written().map(({ method }) => method)).toEqual([
		"DELETE",
		"DELETE",
		"PATCH",
	]);
	expect(lines.odds.map(({ row }) => row)).toEqual([2, 2]);
});

test("a line that was stored without an answer is there once", async () => {
	const { lines } = storeAll();
	await show();
	await press("Books: Jo Lind");
	await press("Add a book");
	for (const [name, value] of [
		["Points", "8"],
		["Over", "1.8"],
		["Under", "1.7"],
	] as const)
		await field(name).fill(value);
	// Plays a server that stores the line while its answer gets lost: the two odds come into being
	// first, then the request fails as `fetch` does without a connection. The line joins Jo Lind's
	// existing book, hence a PATCH.
	serve((method) => {
		if (method !== "PATCH") return {};
		const terms = { row: 3, value: 8, realPlayer: entries[0]?.realPlayer };
		for (const [over, odds] of [
			[true, 1.8],
			[false, 1.7],
		] as const) {
			const id = ids++;
			Odds.create({ id, book: lines, realMatch: match, over, odds, ...terms });
		}
		return Promise.reject(new TypeError("Failed to fetch"));
	});
	await press("Save");
	await expect.element(page.getByText("Points 7.5")).toBeVisible();
	// Four odds from the start and the two new ones. More than 6 would mean that the typed line
	// stands beside the stored one.
	expect(lines.odds).toHaveLength(6);
	expect(field("Points").elements()).toEqual([]);
	expect(button("Save").elements()).toEqual([]);
});

test("each outcome has its own figures, and its bets", async () => {
	const { lines } = storeAll();
	const under = lines.odds[1] as Odds;
	const betSlip = BetSlip.create({ id: ids++, stake: 10 });
	// A stake of 10 at the locked 2.5 would cost 10 × (2.5 - 1) = 15. The present price of 1.9
	// would give 9, so the figure also shows which of the two prices counts.
	Bet.create({ id: ids++, betSlip, odds: under, lockedOdds: 2.5 });
	await show();
	await press("Books: Jo Lind");
	const figures = page.getByText("-15.00");
	await expect.element(figures.first()).toBeVisible();
	// Potential loss and liability of the one side that somebody has bet on.
	expect(figures.elements()).toHaveLength(2);
	await press("See bets");
	await press("1.90", 1);
	await expect.element(page.getByText("15.00", { exact: true })).toBeVisible();
});

test("the page hears of a book that is copied, removed or saved", async () => {
	storeAll();
	await show();
	const heard: unknown[] = [];
	// Notes the event's name, then the id of each thing it carries, or the value itself where that
	// has no id, such as the order "exchange".
	const told = (name: string) => (news: object) =>
		heard.push([name, ...Object.values(news).map((it) => it.id ?? it)]);
	for (const name of [
		"not-saved-book",
		"books:change-order",
		"book:removed",
		"book:save-converted-book",
	] as const)
		emitter.on(name, told(name));
	await press("Edit");
	await press("Convert to Exchange bet");
	// Books that aren't saved have ids below 0, and the copy's is the lowest of them.
	const copy = Math.min(...Book.all.map(({ id }) => id));
	serve(() => ({ book: { id: 430_000, isExchange: true } }));
	for (const price of page.getByLabelText("Price").elements())
		await userEvent.fill(price, "2");
	await press("Save");
	// `splice(0)` empties the list as it is read, so the deletion below is checked by itself.
	expect(heard.splice(0)).toEqual([
		// The editor heard of the copy before this test did.
		["books:change-order", "exchange"],
		["not-saved-book", copy],
		["book:save-converted-book", 430_000],
		["books:change-order", "exchange"],
	]);
	await press("Edit");
	const [saved] = stored;
	await press("Delete");
	expect(heard).toEqual([]);
	await press("Yes");
	expect(heard).toEqual([
		["books:change-order", "not_exchange"],
		["book:removed", saved?.id],
	]);
});

test("a second press at the same place doesn't delete the book that has moved up", async () => {
	storeAll();
	const sides = [
		{ over: true, value: 3 },
		{ over: false, value: 3 },
	];
	// The two books differ in their prices alone, so that the second can move up to where the
	// first one stood.
	for (const odds of [1.8, 1.9])
		store(
			{ game: "total", event: "goals" },
			...sides.map((side) => ({ ...side, odds })),
		);
	await show();
	await press("Edit");
	const bins = page.getByRole("button", { name: /^Delete: / });
	await expect.poll(() => bins.elements()).toHaveLength(3);
	const hand = quickHand(bins.elements()[1] as Element);
	hand.press();
	await press("Yes");
	await expect.poll(() => bins.elements()).toHaveLength(2);
	hand.press();
	await frames(4);
	// No question is open, so the second press did nothing to the book that moved up. The one
	// write is the deletion that was confirmed.
	expect(button("Yes").elements()).toEqual([]);
	expect(written()).toHaveLength(1);
});

test("the keyboard goes on at the first price, and after each step where the next one begins", async () => {
	const { lines } = storeAll();
	await show();
	await press("Books: Jo Lind");
	// Focus and Enter in place of `press()`, because the page treats the keyboard differently: it
	// then goes on at the fields, and not at the Save button.
	const enter = async (name: string, index = 0) => {
		(button(name, index).element() as HTMLElement).focus();
		await userEvent.keyboard("{Enter}");
		await frames(6);
	};
	// Reads the label, or the text where there is none, with runs of white space made one, and
	// asks again until the focus has moved.
	const expectFocus = (name: string) =>
		expect
			.poll(() => {
				const focused = focusedElement();
				const found = focused?.ariaLabel ?? focused?.textContent;
				return found?.replace(/\s+/g, " ");
			})
			.toContain(name);

	await enter("Edit");
	await expectFocus(`Price: ${books.match_to_win}`);
	await enter("Cancel");
	await expectFocus("Edit");
	await enter("Edit", 1);
	await expectFocus(`Under: ${book.points}, Jo Lind`);
	await enter("Save", 1);
	await expectFocus("Edit");

	await enter("Edit", 1);
	// Deleting a whole book asks first. Escape closes the question, sends nothing and gives the
	// focus back to the button that opened it.
	await enter("Delete: Over or under, Jo Lind");
	await userEvent.keyboard("{Escape}");
	await expectFocus("Delete: Over or under, Jo Lind");
	expect(written()).toEqual([]);
	await enter("Delete: Points, Jo Lind, Line 1");
	await expectFocus(`Under: ${book.points}, Jo Lind`);
	await enter("Delete: Over or under, Jo Lind");
	await enter("Yes");
	expect(lines.odds).toEqual([]);
	// The blank book that takes its place.
	await expectFocus(`Under: ${book.points}, Jo Lind`);
});

test("players of both teams make a duel; on the exchange it can end in a draw", async () => {
	storeAll();
	await show();
	// The second press on Jo Lind changes nothing, as he is in the duel already. Jo Koné, of the
	// same team, is taken out again, which leaves one player of each side.
	for (const name of ["Jo Lind", "Jo Koné", "Jo Lind", "Jo Marín"])
		await press(name);
	await press(`${book.remove}: Jo Koné`);
	await press("Save");
	await expectFault(create_duels.invalid_odds);
	await press(create_duels.create_duel_player);
	// The first attempt is refused and the second is stored. Both must send the same three
	// outcomes, with the draw last: a failed save neither loses the draw nor adds another.
	for (const reply of [refused("book.invalid"), { book: { id: ids++ } }]) {
		serve(() => reply);
		await press("Save");
	}
	const sent = written().map(({ body }) => (body as { book: Book }).book);
	expect(sent.map(({ odds }) => odds.map(({ draw }) => Boolean(draw)))).toEqual(
		[
			[false, false, true],
			[false, false, true],
		],
	);
	expect(button("Save").elements()).toEqual([]);
});

test("operators see what players will read while they type, in the units and positions of the sport", async () => {
	const game = makeMatch("basket", { teams: ["Aldhaven"], gameweek: 2 });
	const id = ids++;
	const { seasonId } = game;
	const realTeamId = game.teams[0]?.id;
	const player = { realPlayerId: id, realTeamId, seasonId };
	RealPlayer.create({ id, firstName: "Jo", lastName: "Berg" });
	// The position stands in the membership alone, not in the line-up entry below, so the "SG" on
	// the page has to come from here.
	RealTeamMembership.create({ id, ...player, position: "guard_shooting" });
	RealPlayerMatchStat.create({
		...{ id, ...player, realMatchId: game.id, lineup: "confirmed" },
	});
	// Set directly, because `serve()` answers with the football match and its players.
	server.reply = () => ({
		books: [],
		realPlayerMatchStats: [{ id }],
		realMatches: [{ id: game.id }],
		seasons: [{ id: seasonId }],
		currentGameweek: 2,
	});
	await show(game);
	await expect.element(page.getByText("SG", { exact: true })).toBeVisible();
	await press("Books: Jo Berg");
	const line = () =>
		page.getByRole("spinbutton", { name: /^(Points|Line|Assists)/ });
	const read = page.getByRole("status");
	await line().fill("33");
	// The typed 33 is read as 32.5, and for points in this sport divided by 4, which gives 8.125.
	// Assists aren't divided and read 32.5; the 7 of the exchange book further down reads 6.5.
	await expect.element(read).toHaveTextContent("over 8.125");
	await page.getByRole("combobox").selectOptions(book.assists);
	await expect.element(read).toHaveTextContent("over 32.5");
	await press(book.create_exchange_book);
	await line().fill("7");
	await expect.element(read).toHaveTextContent("over 6.5");
	// It would be refused.
	await line().fill("7.5");
	await expect.element(read).not.toBeInTheDocument();
});
