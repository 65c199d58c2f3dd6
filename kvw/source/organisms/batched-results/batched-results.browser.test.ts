/*
 * Puts heats on a real page and checks what their shadow root holds: the order of the horses, the
 * points of their people, the winners, and the phone view. A test builds a day with `raceDay`,
 * hands it to `show`, then reads cells with `texts` or `horses` and clicks with `press`. Clicks
 * and changed records reach the page some frames later, so the helpers wait before anything is
 * read. Dialogs open outside the heat and are looked up in the document instead.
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
import { page } from "vitest/browser";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import player_stats_table from "../../../../sandbox/texts/en/player_stats_table.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { raceDay } from "../../lib/testing/race-day";
import type { RealMatch } from "../../models/real-match";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { BatchedResults } from "./batched-results";
import "./batched-results";

beforeAll(() => useTexts({ live_events, player_stats_table }));
beforeEach(() => page.viewport(1440, 900));

/**
 * The index is one less than the batch, so batch 1 counts as the first on the page and also shows
 * what belongs to the whole day.
 */
async function show({ id, seasonId }: RealMatch, batch = 1) {
	const heat = await place<BatchedResults>(
		`<kv-batched-results match="${id}" season="${seasonId}" batch="${batch}" index="${batch - 1}"></kv-batched-results>`,
	);
	await frames(4);
	return heat;
}

const all = ({ shadowRoot }: BatchedResults, selector: string) => [
	...(shadowRoot as ShadowRoot).querySelectorAll<HTMLElement>(selector),
];

const texts = (heat: BatchedResults, selector: string) =>
	all(heat, selector).map(({ textContent }) => textContent);

/**
 * Header cells are left out by `kv-row`, and trainers and riders have classes of their own, so
 * only the names of horses are joined, from top to bottom.
 */
const horses = (heat: BatchedResults) => texts(heat, "kv-row .name").join(" ");

async function press(heat: BatchedResults, selector: string) {
	all(heat, selector)[0]?.click();
	await frames(3);
}

/**
 * None of the orders tested below is the order of this list, so horses that were not sorted at all
 * would be noticed.
 */
const heat = [
	{ name: "Third", rank: 3, points: 750, rider: "Berg", lane: 4 },
	{ name: "First", rank: 1, points: 3600, rider: "Dahl", lane: 2 },
	{ name: "Out", disqualified: 1, points: 0, rider: "Aas", lane: 1 },
	{ name: "Unplaced", points: 100, rider: "Cruse", lane: 3, isPriced: false },
];

test("a heat's columns sort its horses, and only who is in the game has a profile and points", async () => {
	const shown = await show(raceDay([heat]));
	// Most points first: 3600, 750, 100, 0. A rider gets 4% of them, so 3600 gives 144, while the
	// disqualified horse gives 0 - 100 = -100.
	expect(horses(shown)).toBe("First Third Unplaced Out");
	expect(texts(shown, "kv-row .rider-points")).toEqual([
		"144",
		"30",
		"4",
		"-100",
	]);
	await expectAccessible(shown);
	const [, , unplaced] = all(shown, "kv-row");
	// One match in all: the dimmed bubble in place of the horse's points. A button in its name
	// would make it two.
	expect(unplaced?.querySelectorAll(".name button, .missed")).toHaveLength(1);
	expect(unplaced?.querySelector(".position")?.textContent).toBe("");

	// The heat is already sorted by points, highest first, so this click only turns the order
	// round.
	await press(shown, "header .total-points button");
	expect(horses(shown)).toBe("Out Unplaced Third First");
	await press(shown, "header .rider-name button");
	expect(horses(shown)).toBe("Out Third Unplaced First");
	// Unplaced horses count as 100 and disqualified ones as 200 here, which puts them behind any
	// real rank, in this order.
	await press(shown, "header .rank button");
	expect(horses(shown)).toBe("First Third Unplaced Out");
	expect(texts(shown, "kv-row .rank")).toEqual(["1", "3", "", "d"]);
});

test("a day to come shows its horses by lane, and says once that none are known", async () => {
	const coming = heat.map(({ name, lane }) => ({ name, lane }));
	const known = await show(raceDay([coming], { status: "pending" }));
	expect(horses(known)).toBe("Out First Unplaced Third");
	expect(all(known, "header kv-col")).toHaveLength(5);

	// Two heats without horses: the first one tells it for the day, the second draws no card.
	const empty = raceDay([[], []], { status: "pending" });
	expect(all(await show(empty), ".empty")).toHaveLength(1);
	expect(texts(await show(empty, 2), ".card")).toEqual([]);
});

test("people who watch see the heat run, what it earns, and who has won in the end", async () => {
	const day = raceDay([
		[
			{ name: "Rusty", lane: 2 },
			{ name: "Lucky", lane: 1 },
		],
	]);
	const shown = await show(day);
	expect(horses(shown)).toBe("Lucky Rusty");
	const entries = day.realPlayerMatchStats.length;
	const rusty = day.realPlayerMatchStats.find(
		({ realPlayer }) => realPlayer?.name === "Rusty",
	) as RealPlayerMatchStat;
	const change = (fields: object) =>
		RealPlayerMatchStat.create({ id: rusty.id, ...fields });
	change({ status: "playing" });
	shown.render();
	await frames();

	const points = () => document.querySelector("kv-player-stats");
	// Rusty is still last. The dialog shows a record made for the rider, which has to follow the
	// horse for as long as it is open.
	await press(shown, "kv-row:last-child .rider-points button");
	const record = points()?.stats;
	const stats = { ...rusty.stats, rank: 1, rank1: 1, finished: 1 };
	change({ status: "finished", totalPoints: 3100, stats });
	shown.render();
	await frames(4);
	// The same object has been updated in place: 4% of 3100 is 124.
	expect(record?.totalPoints).toBe(124);
	expect(points()?.shadowRoot?.textContent).toContain("First120");
	document.querySelector("kv-modal")?.remove();

	expect(horses(shown)).toBe("Rusty Lucky");
	await press(shown, "kv-row .rider-points button");
	// Opening it again finds the record made before, and neither visit has added an entry to the
	// day.
	expect(points()?.stats).toBe(record);
	document.querySelector("kv-modal")?.remove();
	expect(day.realPlayerMatchStats).toHaveLength(entries);

	// A horse with rank 1 is not enough: winners show once the day itself is confirmed.
	expect(all(shown, ".winner")).toEqual([]);
	day.status = "confirmed";
	shown.render();
	await frames();
	expect(texts(shown, ".winner")).toEqual([
		"Rusty3100",
		"Eikmark124",
		"Bjerelund124",
	]);
});

test("on phones a closed heat holds nothing", async () => {
	await page.viewport(390, 800);
	onTestFinished(() => page.viewport(1440, 900));
	const shown = await show(raceDay([heat]));
	expect(all(shown, "kv-table")).toEqual([]);
	await press(shown, ".toggle");
	expect(all(shown, "kv-row")).toHaveLength(4);
	await expectAccessible(shown);
	await press(shown, ".toggle");
	expect(all(shown, "kv-table")).toEqual([]);
});

test("a day that could not be loaded has no empty start list, and can be asked for again", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	const day = raceDay([heat], { status: "pending" });
	const { load } = day;
	day.load = () => Promise.reject({ error: "server.failed" });
	const shown = await show(day);
	expect(all(shown, ".empty")).toEqual([]);
	// Put back on the day, not called from here, so that it runs with the day as its `this` when
	// the button asks again.
	day.load = load;
	await press(shown, ".failure kv-button");
	expect(all(shown, "kv-row")).toHaveLength(4);
	report.mockRestore();
});
