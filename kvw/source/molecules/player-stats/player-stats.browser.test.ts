/*
 * Draws the list in a browser and reads it back as plain strings. Records are made by played,
 * handed over by id in the markup, and the shadow root is then searched for rows or for the note
 * that there is nothing to tell. The tests cover the worth of events, who counts as having played,
 * the captain's bonus and a change that arrives live.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { PlayerStats } from "./player-stats";
import "./player-stats";

beforeAll(() => useTexts({ live_events }));

/**
 * The record must exist before this is called, as the markup carries only its id.
 */
const show = (stats: RealPlayerMatchStat, more = "") =>
	place<PlayerStats>(
		`<kv-player-stats stats="${stats.id}" ${more}></kv-player-stats>`,
	);

/** The rows below the head as "what|points", marked by their sign. */
const rows = ({ shadowRoot }: PlayerStats) =>
	[...(shadowRoot?.querySelectorAll("tbody tr") ?? [])].map((row) => {
		// Value and name are separate spans without a space between them, so their texts are
		// joined with one: "1" and "Goal" become "1 Goal".
		const cells = [...row.children].map((cell) =>
			[...cell.childNodes].map(({ textContent }) => textContent).join(" "),
		);
		// The row's class comes first and empty parts are dropped, so a row worth nothing starts
		// with its event instead of a sign.
		return [row.className, ...cells].filter(Boolean).join("|");
	});

const note = ({ shadowRoot }: PlayerStats) =>
	shadowRoot?.querySelector("p")?.textContent;

test.each<[SportName, Record<string, unknown>, string[]]>([
	[
		"football",
		{ position: "midfielder", stats: { goal: 1, own_goal: 1, hit: 2 } },
		["positive|1 Goal|5", "negative|1 Own goal|-2"],
	],
	[
		"cycling",
		{ position: "climber", stats: { yellow_shirt: 1 } },
		["positive|Overall leader’s jersey Leader’s jersey|60"],
	],
	[
		"horses",
		{ position: "age3", stats: { prize_money: 250 } },
		["positive|250 Prize money|2"],
	],
	// Points that come from other statistics, and a count that earns nothing.
	[
		"hockey",
		{ position: "forward", stats: { plus_minus: -2, power_play_goal: 0 } },
		["negative|-2 Plus/minus|-2"],
	],
	["golf", { stats: { stroke: 66, under70: 1 } }, ["positive|66 Strokes|4"]],
])("in %s %j is told as %j", async (sport, fields, expected) => {
	// The hour on the field makes hasPlayed true; the row it may bring is filtered out below, so
	// that the cases list only their own events.
	const stats = played(match(sport), { minutesPlayed: 60, ...fields });
	expect(rows(await show(stats)).filter((row) => !/Minutes/.test(row))).toEqual(
		expected,
	);
});

// Each case sets only what it is about, and the fields go over those that played fills in. The two
// disqualified cases differ in status: "not_play" rules a player out before the disqualification
// is looked at, "playing" doesn't.
test.each<[string, Record<string, unknown>, boolean]>([
	["has played", { stats: { prize_money: 250 } }, true],
	["is on his way, with nothing to his name yet", { position: "f" }, false],
	[
		"came on and has a position",
		{ minutesPlayed: 1, position: "f", stats: { prize_money: 250 } },
		true,
	],
	["came on for nothing", { minutesPlayed: 1 }, false],
	["sits on the bench", { status: "bench", minutesPlayed: 0 }, false],
	["is to play", { status: "not_started", totalPoints: 1 }, false],
	[
		"was sent home",
		{ status: "playing", minutesPlayed: 0, stats: { disqualified: 1 } },
		true,
	],
	[
		"never played, but is disqualified",
		{ status: "not_play", stats: { disqualified: 1 } },
		false,
	],
])("who %s has rows or a note", async (_, fields, hasRows) => {
	const list = await show(played(match("horses"), fields));
	// The note and the table exclude each other, so both are checked: no note means undefined, not
	// an empty text.
	expect(note(list)).toBe(hasRows ? undefined : live_events.no_stats);
	expect(Boolean(list.shadowRoot?.querySelector("table"))).toBe(hasRows);
});

test("a captain's bonus stands last, with one decimal", async () => {
	const stats = played(match("football"), { stats: { goal: 1 } });
	// The bonus is the share on top, hence 1 + 0.5 = "x1.5". It is the last row because the
	// template puts it after the categories.
	expect(rows(await show(stats, 'bonus="0.5"')).at(-1)).toBe(
		"positive|Captain’s bonus|x1.5",
	);
	// A bonus of 0 is no bonus: the row is left out rather than shown as x1.0.
	expect(rows(await show(stats, 'bonus="0"')).join()).not.toContain("Captain");
	await expectAccessible();
});

test("a live message changes the rows in place", async () => {
	const stats = played(match("football"), { position: "forward" });
	const list = await show(stats);
	// Carries the id of the record on display, so that the message changes that one and the list
	// needs no new attribute.
	RealMatch.resolve({
		realPlayerMatchStats: [{ id: stats.id, stats: { goal: 2 } }],
	});
	await frames();
	// Two goals of a forward at 4 points each make 8.
	expect(rows(list)).toContain("positive|2 Goal|8");
});
