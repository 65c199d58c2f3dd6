/*
 * Runs the table as a real element in a browser: sorting, dialogs, layout, failed loading, live
 * news and the accordions of phones. Each test creates its match and players as model records
 * first, then `show` has the server answer with their ids, places the element and waits until it
 * has loaded and drawn. What a test expects is read from the shadow root, while dialogs are looked
 * for in the document.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page, userEvent } from "vitest/browser";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import player_stats_table from "../../../../sandbox/texts/en/player_stats_table.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { RealMatch } from "../../models/real-match";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import emitter from "../../services/emitter";
import type { PlayerStatsTable } from "./player-stats-table";
import "./player-stats-table";

beforeAll(() => useTexts({ live_events, player_stats_table }));
beforeEach(() => page.viewport(1440, 900));

/** Has the server answer with those players who are in the match now. */
function serve(record: RealMatch) {
	// Ids are enough, as the records themselves were created before. The list is taken now: a
	// player created after this call is not in the answer, which the test of live news relies on.
	const players = record.realPlayerMatchStats.map(({ id }) => ({ id }));
	const answer = {
		realMatch: { id: record.id },
		realPlayerMatchStats: players,
	};
	server.reply = () => answer;
}

async function show(record: RealMatch, more = ""): Promise<PlayerStatsTable> {
	serve(record);
	const table = await place<PlayerStatsTable>(
		`<kv-player-stats-table match="${record.id}" season="${record.seasonId}" ${more}></kv-player-stats-table>`,
	);
	// `load` sets `realMatch` only once the answer is there, so this waits for the server; the
	// frames after it leave time for drawing.
	await vi.waitFor(() => expect(table.realMatch).toBe(record));
	await frames();
	return table;
}

const all = ({ shadowRoot }: PlayerStatsTable, selector: string) => [
	...(shadowRoot as ShadowRoot).querySelectorAll<HTMLElement>(selector),
];

/**
 * Finds names in rows only, whether button or plain text. The names in accordions are not among
 * them.
 */
const names = (table: PlayerStatsTable) =>
	all(table, "kv-row .name").map(({ textContent }) => textContent);

/** The texts of a player's row, from his name to his points. */
const row = (table: PlayerStatsTable, name: string) =>
	all(table, "kv-row")
		.filter(({ textContent }) => textContent?.startsWith(name))
		.flatMap(({ children }) => [...children].map((cell) => cell.textContent));

/**
 * A dialog stands outside the table's shadow root, so `all` would not find it.
 */
const dialog = () => document.querySelector<HTMLElement>("kv-modal");

async function closeDialog() {
	dialog()?.remove();
	await frames();
}

const duel = () =>
	match("football", { teams: ["Rovers", "United"], status: "live" });

// With a side given, the table starts by minutes, the highest first: Ask's 90 come before Berg's
// 80. Idle has no row because of his status, and Guest plays for the other side.
test("the keyboard sorts, opens a profile and a player's points", async () => {
	const game = duel();
	played(game, { name: "Ask", stats: { goal: 1 }, totalPoints: 5 });
	played(game, { name: "Berg", stats: { goal: 2 }, minutesPlayed: 80 });
	played(game, { name: "Idle", status: "bench_unplayed", lineup: "bench" });
	played(game, { name: "Guest", side: "away" });
	const table = await show(game, 'side="home"');
	expect(names(table)).toEqual(["Ask", "Berg"]);
	expect(all(table, "[aria-sort=descending]")).toHaveLength(1);
	await expectAccessible(table);

	const goals = all(table, "header .goal button")[0];
	goals?.focus();
	await userEvent.keyboard("{Enter}");
	await frames();
	// A new column begins with the highest, so Berg's 2 goals come before Ask's 1. The second
	// Enter hits the same column and turns it round.
	expect(names(table)).toEqual(["Berg", "Ask"]);
	await userEvent.keyboard("{Enter}");
	await frames();
	expect(names(table)).toEqual(["Ask", "Berg"]);

	all(table, "kv-row button.name")[0]?.focus();
	await userEvent.keyboard("{Enter}");
	expect(dialog()?.querySelector("kv-player-profile")).toBeTruthy();
	await closeDialog();

	// From Ask's name the Tab goes to the next button of his row, which holds his points.
	await userEvent.keyboard("{Tab}{Enter}");
	await frames();
	const points = dialog()?.querySelector("kv-player-stats");
	expect(points?.stats?.realPlayer?.name).toBe("Ask");
	await closeDialog();
});

// Fifteen categories and the total make the sixteen; `side` adds the column of positions.
test("cricket's sixteen figures fit beside the rounds", async () => {
	const game = match("cricket", {
		teams: ["Rovers", "United"],
		status: "live",
	});
	played(game, { name: "Ask", stats: { run: 112, ball: 100 } });
	const table = await show(game, 'side="home" style="width: 666px"');
	const [scroller] = all(table, ".scroller");
	// `scrollWidth` would exceed the 666 pixels given above if the columns did not fit.
	expect(scroller?.scrollWidth).toBe(666);
});

test("statistics that could not be loaded are asked for again", async () => {
	// Keeps the expected failure out of the test's output.
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	const [game, other] = [duel(), duel()];
	played(other, { name: "Berg" });
	const table = await show(game);
	server.reply = () => new Response("", { status: 500 });
	// A new match makes `matchChange` clear what was loaded and load again, this time into the
	// failure.
	table.match = other;
	await vi.waitFor(() => expect(all(table, ".failure")).toHaveLength(1));
	expect(names(table)).toEqual([]);
	// The model layer keeps a failure for a second.
	RealMatch.clearHTTPCache();
	// Has to come before the click, or the second attempt would meet the failing reply again.
	serve(other);
	all(table, ".failure kv-button")[0]?.click();
	await vi.waitFor(() => expect(names(table)).toEqual(["Berg"]));
	expect(all(table, ".failure")).toEqual([]);
	report.mockRestore();
});

// Without a side the table starts by rank, rising, so Berg with rank 1 is first. Only Ask is
// priced: he alone has a button for a name.
test("golfers outside the game have neither a link nor points", async () => {
	const round = match("golf", { bout: 2, status: "live" });
	played(round, { name: "Ask", isPriced: true, stats: { rank: 2 } });
	played(round, { name: "Berg", stats: { rank: 1, bogey: -1 } });
	const table = await show(round);
	expect(names(table)).toEqual(["Berg", "Ask"]);
	// The player's column, twenty categories of a round and the total make 22.
	expect(all(table, "header kv-col")).toHaveLength(22);
	expect(all(table, "kv-row button.name")).toHaveLength(1);
	const [outside, inside] = all(table, "kv-row kv-bubble");
	// The bubbles come in the order of the rows: Berg's is there but hidden, Ask's can be seen.
	expect(outside?.checkVisibility({ visibilityProperty: true })).toBe(false);
	expect(inside?.checkVisibility({ visibilityProperty: true })).toBe(true);
	expect(all(table, ".negative").map((cell) => cell.textContent)).toEqual([
		"-1",
	]);
});

test("live news adds, changes and removes players", async () => {
	const game = duel();
	const first = played(game, { name: "Ask" });
	const table = await show(game, 'side="home"');
	const late = played(game, { name: "Berg", minutesPlayed: 1 });
	const elsewhere = played(duel(), { name: "Other" });
	const update = { realPlayerMatchStats: [first, late, elsewhere] };
	// The same news twice must not list anybody twice, and the player of the other match must not
	// get in at all.
	for (const _ of [1, 2]) table.onLive(update);
	// Creating a record with an id that exists changes that record, so Ask's goals change without
	// another call of `onLive`.
	RealPlayerMatchStat.create({ id: first.id, stats: { goal: 3 } });
	table.render();
	await frames();
	expect(names(table)).toEqual(["Ask", "Berg"]);
	// Cell 0 is the name and cell 1 the position, which `side` brings in; 2 and 3 are minutes and
	// goals.
	expect(row(table, "Ask").slice(2, 4)).toEqual(["90", "3"]);

	table.onLive({ removedStats: [first.id] });
	table.render();
	await frames();
	expect(names(table)).toEqual(["Berg"]);
});

test("another match shows nobody of the one before; a long break loads again", async () => {
	const before = duel();
	played(before, { name: "Ask" });
	const table = await show(before);
	const game = duel();
	played(game, { name: "Berg" });
	// The new match cannot be loaded, so a name still shown could only be left over from the match
	// before.
	server.reply = () => Promise.reject(new Error("offline"));
	table.match = game;
	await frames(4);
	expect(names(table)).toEqual([]);

	serve(game);
	RealMatch.clearHTTPCache();
	// The match stays the same here: the event alone has to make the table load again and bring in
	// Berg.
	emitter.emit("socket:reload");
	await vi.waitFor(() => expect(names(table)).toEqual(["Berg"]));
});

test("on phones each player opens into his points, and a closed one holds nothing", async () => {
	await page.viewport(390, 800);
	onTestFinished(() => page.viewport(1440, 900));
	const game = duel();
	played(game, { name: "Ask", position: "forward", totalPoints: 7 });
	played(game, { name: "Idle", status: "bench_unplayed", minutesPlayed: 0 });
	const table = await show(game, 'side="home"');
	// Idle counts here too: his status would cost him his row in a wide table, but `accordions`
	// leaves nobody out for it.
	expect(all(table, "kv-accordion")).toHaveLength(2);
	expect(all(table, "kv-player-stats")).toHaveLength(0);
	// The click lands on the name inside the header and opens the accordion; the same click later
	// closes it, and the points must be gone from the page.
	all(table, "kv-accordion .name")[0]?.click();
	await frames(4);
	expect(all(table, "[open] kv-player-stats")).toHaveLength(1);
	await expectAccessible(table);
	all(table, "kv-accordion .name")[0]?.click();
	await frames(4);
	expect(all(table, "kv-player-stats")).toHaveLength(0);
});
