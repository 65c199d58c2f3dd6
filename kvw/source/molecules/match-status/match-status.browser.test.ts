/*
 * Checks what the card shows in a real browser: its text for each sport and status, the icon of a
 * duel, when a score moves, and when the card loads its match. Records come from the `match`
 * helper and are placed by their id, then read back through the shadow root. Rows that give no
 * start time rely on the helper's own, 16/01 at 14:30.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import results from "../../../../sandbox/texts/en/results.json";
import { frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import webSocket from "../../services/live/web-socket";
import type { MatchStatus } from "./match-status";
import "./match-status";

beforeAll(() => useTexts({ results }));

/**
 * The attribute carries only the id, so the record has to exist before the card is placed.
 */
const show = (record: RealMatch) =>
	place<MatchStatus>(
		`<kv-match-status match="${record.id}"></kv-match-status>`,
	);

const inner = (card: Element, selector: string) =>
	card.shadowRoot?.querySelector<HTMLElement>(selector);

/**
 * Hidden words for screen readers count as well, which is why "To come" is expected in a duel that
 * shows only its time.
 */
const text = (card: Element) =>
	// biome-ignore lint/performance/useDomNodeTextContent: words of different elements stand apart
	inner(card, ".match")?.innerText.replace(/\s+/g, " ").trim();

const teams = ["Rovers", "United"];
/**
 * Only the home side has figures here, so the away side must fall back on zeros: "9 /0" and
 * "(0/20)".
 */
const overs = { periods: 20, subScore: [6], phases: [20] };
const stage = { name: "Alpe", distance: 198, endTime: "2027-01-16T18:04:00" };
const cup = { name: "Open", endTime: "2027-01-19T18:00:00" };

// Fields that are left out matter as much as those given. A stage without an end shows its day but
// no clock, and one that ends after midnight shows the next day. The skiing race has bout -1 and
// still gets the layout with a name, while the sprint with bout -1 loses its date and status. A
// climb without a difficulty falls back on HC.
test.each<[SportName, MatchFields, string]>([
	["football", { teams }, "Rovers 14:30 16/01 To come United"],
	[
		"football",
		{ teams, status: "live", score: [2, 1] },
		"Rovers 2 - 1 Live United",
	],
	[
		"football",
		{ teams: ["Rovers"], status: "confirmed", score: [0, 0] },
		"Rovers 0 - 0 Final ???",
	],
	["football", {}, "16/01 14:30 To come Teams not known yet"],
	[
		"football",
		{ details: { playOffStage: "SF" } },
		"16/01 14:30 To come Semi-final",
	],
	["dota2", { teams, bout: 0 }, "Series Rovers 14:30 16/01 To come United"],
	[
		"cricket",
		{ teams, status: "live", score: [181, 9], details: overs },
		"Rovers 181 /6 - 9 /0 (20/20) (0/20) Live United",
	],
	[
		"cricket",
		{
			teams,
			status: "live",
			score: [181, 9],
			details: { ...overs, matchType: "test" },
		},
		"Rovers 181 /6 - 9 /0 Live United",
	],
	["cycling", { bout: 0, details: stage }, "16/01 18:04 To come Alpe 198 km"],
	[
		"cycling",
		{ bout: 0, details: { ...stage, endTime: "2027-01-17T00:59:00" } },
		"17/01 00:59 To come Alpe 198 km",
	],
	["cycling", { bout: 0, details: { name: "Alpe" } }, "16/01 To come Alpe"],
	[
		"cc_ski",
		{ bout: -1, details: { name: "Ridge", tag: "women" } },
		"16/01 14:30 To come Ridge Women",
	],
	[
		"horses",
		{ status: "ended", details: { name: "Park", periods: 6 } },
		"16/01 Over Park 6 heats",
	],
	[
		"cycling",
		{ bout: 2, details: { matchType: "climb", finishLine: 33 } },
		"16/01 14:30 To come Climb Category HC at 33 km",
	],
	[
		"cycling",
		{ bout: -1, details: { matchType: "sprint", finishLine: 9 } },
		"Sprint at 9 km",
	],
	[
		"golf",
		{ bout: 0, details: { ...cup, periods: 4 } },
		"16/01-19/01 To come Open",
	],
	["golf", { bout: 0, details: { name: "Open" } }, "16/01 To come Open"],
	["golf", { bout: 2 }, "14:30 16/01 To come Round 2"],
	["golf", { bout: 0, status: "live" }, "Live Overall"],
	["biathlon", { bout: 2 }, "Round 2 16/01 14:30"],
])("%s %j", async (sport, fields, expected) => {
	expect(text(await show(match(sport, fields)))).toBe(expected);
});

test.each([
	["pending", undefined],
	["live", "ui--live"],
	["paused", "ui--paused"],
	["ended", "ui--ended"],
	["confirmed", undefined],
	["cancelled", "ui--cancelled"],
])("a duel that is %s has the icon %s", async (status, icon) => {
	const card = await show(match("football", { teams, status }));
	// Without an icon the optional chain turns null into undefined, which is what the table
	// expects.
	expect(inner(card, "kv-icon")?.getAttribute("name")).toBe(icon);
});

test("a goal moves; a first score and that of another match don't", async () => {
	// The spy has to be there before the card is placed, because the card starts listening when it
	// is attached.
	const on = vi.spyOn(webSocket, "on");
	const record = match("football", { teams, status: "live", score: [0, 0] });
	const card = await show(record);
	// Something hidden from screen readers is the sign of a running transition; icons are left out
	// of the search.
	const isMoving = () =>
		Boolean(inner(card, "[aria-hidden=true]:not(kv-icon)"));
	// The last listener registered is the card's, so nothing else may start listening between
	// placing it and this line.
	const hear = on.mock.calls.at(-1)?.[1] as (data: object) => void;
	expect(isMoving()).toBe(false);

	// Resolving writes the new score into the record, and the result, with its list of matches,
	// makes the listener render.
	hear(RealMatch.resolve({ realMatches: [{ id: record.id, score: [1, 0] }] }));
	await frames();
	// Only the away side is compared, as the home figure is in motion.
	expect(text(card)).toContain("- 0 Live");
	expect(isMoving()).toBe(true);

	// Another match has another key and so gets new nodes: 4-4 is a first score for them.
	card.match = match("football", { teams, status: "live", score: [4, 4] });
	await frames();
	expect(isMoving()).toBe(false);
	on.mockRestore();
});

test("a card that stands alone loads its match", async () => {
	// The answer is faked, so no request goes out.
	const load = vi.spyOn(RealMatch.prototype, "load").mockResolvedValue({});
	const { id } = match("football", { teams });
	await place(`<kv-match-status match="${id}"></kv-match-status>`);
	expect(load).not.toHaveBeenCalled();
	await place(`<kv-match-status standalone match="${id}"></kv-match-status>`);
	// The contexts are the records on which `load` was called: one call, on this match.
	expect(load.mock.contexts).toEqual([RealMatch.instance(id)]);
	load.mockRestore();
});
