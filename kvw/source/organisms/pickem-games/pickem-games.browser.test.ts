/*
 * Places the pick'em component on a page and drives it by clicks and method calls, against a
 * server whose reply a test can set. The function play makes a game and keeps it under its
 * tournament object, where the stubbed load finds the rows, so it has to run before show, which
 * places the element and waits for them. Tests then read the shadow root, the questions and
 * notifications in the document, and the recorded requests. Token, requests, reply and overlays
 * are shared, and set anew before each test.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import pickem_games from "../../../../sandbox/texts/en/pickem_games.json";
import players from "../../../../sandbox/texts/en/pickem_players_collection.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type PickemGame, pickemGame } from "../../lib/testing/pickem";
import { Tournament } from "../../models/tournament";
import type { Prompt } from "../../molecules/prompt/prompt";
import { config } from "../../services/config";
import type { PickemGames } from "./pickem-games";
import "./pickem-games";

const games = new Map<Tournament, PickemGame>();

beforeAll(() =>
	useTexts({
		currency: { amount: "{currency}{amount}" },
		pickem_games,
		pickem_players_collection: players,
	}),
);

const token = `.${btoa(JSON.stringify({ id: 9, role: "user" }))}.`;

beforeEach(() => {
	config.token = token;
	server.requests = [];
	server.reply = () => ({ realMatches: [] });
	// A plain function, since an arrow function would not get the tournament as its this.
	vi.spyOn(Tournament.prototype, "load").mockImplementation(async function (
		this: Tournament,
	) {
		const { rows: pickemCollections } = games.get(this) as PickemGame;
		return { tournament: this, pickemCollections };
	} as never);
	// Questions and notifications stand in the document, outside the element, so the searches here
	// would find those of an earlier test.
	for (const one of document.querySelectorAll("kv-modal, kv-notification"))
		one.remove();
});

function play(rowCount = 3): PickemGame {
	const game = pickemGame(rowCount);
	games.set(game.tournament, game);
	return game;
}

/**
 * Rows arrive after the element is placed. A game that never gets any would wait here until it
 * times out, which is why the test for another kind of game places its element itself.
 */
async function show({ tournament }: PickemGame) {
	const element = await place<PickemGames>(
		`<kv-pickem-games tournament="${tournament.id}"></kv-pickem-games>`,
	);
	await vi.waitUntil(() => element.countRows > 0);
	await frames();
	return element;
}

const all = (element: Element, selector: string) => [
	...(element.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

/** The checklist: its items, "!" before those that are missing. */
const checklist = (element: Element) =>
	all(element, ".checklist > li").map(({ textContent }) => textContent);

/**
 * Without a button this is true as well, so the test of a closed game looks for the button itself.
 */
const isOpen = (element: Element) =>
	!all(element, ".submit")[0]?.hasAttribute("disabled");

/**
 * Takes the question's text before pressing, as the prompt leaves the document afterwards. Waiting
 * for it to go keeps the next call from finding the same prompt again.
 */
async function answer(how: "submit" | "cancel"): Promise<string | undefined> {
	const question = await vi.waitUntil(() =>
		document.querySelector<Prompt>("kv-modal kv-prompt"),
	);
	await frames();
	const text = question.shadowRoot?.textContent ?? "";
	question[how]();
	await vi.waitUntil(() => !question.isConnected);
	return text;
}

const sent = () => server.requests.filter(({ method }) => method === "POST");

// Eight is 2 × 2 × 2, so of 12 rows 3 take two picks and 9 take one, which makes 15 ids. At a
// buy-in of 2 that costs 16, of which 10% or 1.6 is rake and 14.4 goes into the pool.
test("a size asks for its rows, is filled at random, and paid once", async () => {
	const game = play(12);
	const element = await show(game);
	const done = vi.fn();
	element.addEventListener("pickem:participated", done);
	element.setType({ value: "8" });
	await frames();
	expect(checklist(element)).toEqual([
		"!A pick in every rowSome rows are still empty.",
		"!3 halfRows with two picks missing: 3",
		"!9 singleRows with one pick missing: 9",
	]);
	expect(isOpen(element)).toBe(false);

	element.pickemAutocomplete();
	await frames();
	expect(element.countSelect).toEqual({ 1: 9, 2: 3, 3: 0 });
	expect(checklist(element)).toEqual([
		"A pick in every row",
		"3 half",
		"9 single",
	]);
	await expectAccessible(element);

	// The first call marks the game as busy before it waits for anything, so the second returns at
	// once: one question and one request.
	const submitted = element.submit();
	element.submit();
	expect(await answer("submit")).toContain("Enter for €16? Of that, €14.4");
	await submitted;
	expect(sent()).toMatchObject([
		{
			url: "http://game.test/pickem_choices",
			body: { tournamentId: game.tournament.id },
		},
	]);
	expect(Reflect.get(Object(sent()[0]?.body), "assertions")).toHaveLength(15);
	expect(done).toHaveBeenCalledTimes(1);
	expect(document.querySelectorAll("kv-modal kv-prompt")).toHaveLength(0);
});

test("who picks freely pays for what his picks come to", async () => {
	const element = await show(play());
	const tab = (index: number) => all(element, "kv-tab")[index]?.click();
	const press = async (row: number, place: number) => {
		const rows = all(element, "kv-pickem-players-collection");
		all(rows[row] as Element, ".choose")[place]?.click();
		await frames();
	};
	tab(1);
	// Row and place of each press, giving 3, 1 and 2 picks: 3 × 1 × 2 = 6 combinations at 2 each
	// cost 12.
	for (const [row, place] of [
		[0, 0],
		[0, 1],
		[0, 2],
		[1, 1],
		[2, 0],
		[2, 2],
	] as const)
		await press(row, place);
	expect([element.points, element.type, element.ticketCost]).toEqual([
		6,
		"6",
		12,
	]);
	expect(isOpen(element)).toBe(true);

	// A second press takes the pick back. Rows of 3 and 2 still multiply to 6, so the price stays
	// at 12, and only the empty row holds the ticket back.
	await press(1, 1);
	expect(checklist(element)).toEqual([
		"!A pick in every rowSome rows are still empty.",
		"Rows with a pick: 2",
		"Enter for €12",
	]);
	expect(isOpen(element)).toBe(false);

	// Choosing by size sets the number to 1 but keeps the picks. Back in the free mode it follows
	// them again, and clearing them makes it 1, not 0.
	tab(0);
	await frames();
	expect([element.type, element.allRowsPicked.length]).toEqual(["1", 2]);
	tab(1);
	element.resetPicks();
	await frames();
	expect([element.type, element.allRowsPicked.length]).toEqual(["1", 0]);
});

test("a refused ticket keeps its picks, and one that isn't confirmed isn't sent", async () => {
	const element = await show(play());
	element.pickemAutocomplete();
	// Each change of picks makes a new object, so finding this same one at the end shows that
	// nothing touched them.
	const picks = element.playersCollection;
	let submitted = element.submit();
	await answer("cancel");
	await submitted;
	expect(sent()).toEqual([]);

	server.reply = () =>
		Response.json({ message: "tournament.closed" }, { status: 422 });
	submitted = element.submit();
	await answer("submit");
	await submitted;
	expect(sent()).toHaveLength(1);
	expect(document.querySelector("kv-notification")).not.toBeNull();
	expect(element.playersCollection).toBe(picks);
	expect(element.canSubmit).toBe(true);
});

test("after a lost answer other picks are not paid twice, and nobody says which are entered", async () => {
	const element = await show(play());
	const done = vi.fn();
	element.addEventListener("pickem:participated", done);
	const enter = async () => {
		element.pickemAutocomplete();
		const submitted = element.submit();
		await answer("submit");
		await submitted;
		return document.querySelector("kv-notification")?.textContent;
	};
	element.setType({ value: "2" });
	server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
	expect(await enter()).toContain("no answer yet");
	expect(done).not.toHaveBeenCalled();

	element.setType({ value: "4" });
	server.reply = () => ({});
	expect(await enter()).toBe(pickem_games.ticket_either);
	// The second ticket, though its picks are others, goes out under the uuid of the unanswered
	// first. Either may be the one entered, hence the text ticket_either.
	const uuids = sent().map(({ body }) => Reflect.get(Object(body), "uuid"));
	expect(uuids).toEqual([uuids[0], uuids[0]]);
	expect(done).toHaveBeenCalledTimes(1);
});

test("another tournament begins with its own rows, and is never paid with the picks before", async () => {
	const [first, second] = [play(), play(4)];
	const element = await show(first);
	element.pickemAutocomplete();
	const done = vi.fn();
	element.addEventListener("pickem:participated", done);
	const submitted = element.submit();
	await vi.waitUntil(() => document.querySelector("kv-modal kv-prompt"));
	element.tournament = second.tournament;
	expect(element.canSubmit).toBe(false);
	await vi.waitUntil(() => element.countRows === 4);
	expect(element.playersCollection).toEqual({});
	// The yes comes for the first game while the element shows the second, so submit gives up
	// before paying.
	await answer("submit");
	await submitted;
	expect([sent(), done.mock.calls]).toEqual([[], []]);
});

// 81 is 3 × 3 × 3 × 3 and needs four rows, while three rows reach 27 at most. 27 also fits four
// rows, as three full and one single, so it survives the change.
test("a number of combinations that the next game doesn't offer becomes one", async () => {
	const [first, second, third] = [play(4), play(3), play(4)];
	const element = await show(first);
	element.setType({ value: "81" });
	element.tournament = second.tournament;
	await vi.waitUntil(() => element.countRows === 3);
	expect(element.type).toBe("1");
	element.setType({ value: "27" });
	element.tournament = third.tournament;
	await vi.waitUntil(() => element.countRows === 4);
	expect(element.type).toBe("27");
});

test("what is picked for people, and cleared, is said aloud", async () => {
	const element = await show(play());
	const said = () =>
		[...document.querySelectorAll("[aria-live] > p")].at(-1)?.textContent;
	element.pickemAutocomplete();
	await expect.poll(said).toBe("Rows filled in: 3");
	element.resetPicks();
	await expect.poll(said).toBe(pickem_games.cleared);
});

test("who clears the ticket and picks before the next frame has that pick alone", async () => {
	const element = await show(play());
	element.pickemAutocomplete();
	await frames();
	element.resetPicks();
	const [row] = all(element, "kv-pickem-players-collection");
	// The row isn't drawn again yet, so this is a player it didn't have. Had the row kept its old
	// pick in selected, the count would be 2.
	if (row) all(row, "[aria-pressed=false]")[0]?.click();
	await frames();
	expect(element.allRowsPicked.flat()).toHaveLength(1);
});

test("rows can be filled without the matches, whose failure shows", async () => {
	// Hits only the matches, as the rows come from the stubbed load.
	server.reply = () => Response.json({}, { status: 500 });
	const element = await show(play());
	await vi.waitUntil(() => all(element, "[role=alert]").length > 0);
	element.pickemAutocomplete();
	await frames();
	expect(isOpen(element)).toBe(true);
});

test("a guest signs in before he is asked for the price, and keeps his picks", async () => {
	delete config.token;
	const element = await show(play());
	const guest = vi.fn();
	element.addEventListener("attempt:submit", guest);
	element.pickemAutocomplete();
	const picks = element.playersCollection;
	await element.submit();
	expect(guest.mock.calls[0]?.[0]).toMatchObject({ component: element });
	expect(document.querySelector("kv-modal")).toBeNull();

	config.token = token;
	const submitted = element.submit();
	await answer("submit");
	await submitted;
	expect(sent()).toHaveLength(1);
	expect(element.playersCollection).toBe(picks);
});

test("nothing can be picked while a ticket is on its way", async () => {
	const element = await show(play());
	const isLocked = () =>
		all(element, ".settings, .rows").map(({ inert }) => inert);
	element.pickemAutocomplete();
	// Holds the answer back until the test calls reply, so that the ticket is still on its way
	// when the lock is looked at.
	let reply: (answer: object) => void = () => {};
	server.reply = () =>
		new Promise((resolve) => {
			reply = resolve;
		});
	const submitted = element.submit();
	await answer("submit");
	await vi.waitUntil(() => sent().length > 0);
	expect(isLocked()).toEqual([true, true]);
	reply({});
	await submitted;
	await frames();
	expect(isLocked()).toEqual([false, false]);
});

test("the button's bar says what a full ticket still lacks", async () => {
	const element = await show(play());
	const reason = () => all(element, ".progress")[0]?.textContent;
	expect(reason()).toBe("Rows0/3");
	element.pickemAutocomplete();
	// A higher number leaves the three single picks as they are. Four combinations want 2 half
	// rows and 1 single, so two rows lack a second pick.
	element.setType({ value: "4" });
	await frames();
	expect(reason()).toBe("Rows with two picks missing: 2");
});

test("a game that begins while somebody picks takes no ticket, and says so", async () => {
	const game = play();
	const element = await show(game);
	element.pickemAutocomplete();
	await frames();
	expect(isOpen(element)).toBe(true);
	// Only the date is faked, as waiting for frames needs real timers. The component is then
	// rendered by hand, to be drawn against the new date.
	vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 40 * 3_600_000 });
	onTestFinished(() => {
		vi.useRealTimers();
	});
	element.render();
	await frames();
	expect(all(element, "[role=alert]")).toHaveLength(1);
	expect(all(element, ".submit, .rows")).toEqual([]);
	await element.submit();
	expect(document.querySelector("kv-modal")).toBeNull();
});

test("a game of another kind is none here", async () => {
	const game = play();
	// Must be set before placing: the component checks the type once the game has loaded, and
	// fails with not_found for any but pickem, even though rows came with it.
	game.tournament.type = "fantasy";
	const element = await place<PickemGames>(
		`<kv-pickem-games tournament="${game.tournament.id}"></kv-pickem-games>`,
	);
	await vi.waitUntil(() => all(element, "[role=alert]").length > 0);
	expect(all(element, "[role=alert]")[0]?.textContent).toContain(
		pickem_games.no_such_game,
	);
});

test("the overview tells the same fee as the question", async () => {
	const element = await show(play());
	// A panel's content exists only while it is open. The fee is 10% of the buy-in of 2, so 0.2.
	element.setAccordion("overview", { open: true });
	await frames();
	const [facts] = all(element, "kv-dashboard-tournament-info");
	expect(all(facts as Element, ".rake dd")[0]?.textContent).toBe("€0.2");
});
