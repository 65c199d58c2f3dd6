/*
 * Tests kv-player-matches with a round and a picked player made for each case. entry() gives the
 * round, pick() the player and plays() adds a match, with statistics if some are passed. The cases
 * cover the points with a captain's bonus, which matches concern whom and in which order, and a
 * round without matches.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import player from "../../../../sandbox/texts/en/player.json";
import results from "../../../../sandbox/texts/en/results.json";
import { expectAccessible, place, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import type { MatchFields } from "../../lib/testing/match";
import { plays } from "../../lib/testing/plays";
import type { PlayerMatches } from "./player-matches";
import "./player-matches";

beforeAll(() => useTexts({ live_events, player, results }));

/**
 * Values are written into the markup as strings, so models go in by their string form and an
 * undefined value would become the word "undefined".
 */
const show = (fields: Record<string, unknown>) => {
	const attributes = Object.entries(fields).map(
		([name, value]) => `${name}="${value}"`,
	);
	return place<PlayerMatches>(
		`<kv-player-matches ${attributes.join(" ")}></kv-player-matches>`,
	);
};

const count = ({ shadowRoot }: Element, selector: string) =>
	shadowRoot?.querySelectorAll(selector).length;

// The bonus is a share on top: 6.5 × (1 + 1) is 13 and 7.1 × (1 + 0.5) is 10.65. Without a bonus
// the points stay at 7.
test.each([
	[6.5, 1, "13"],
	[7.1, 0.5, "10.65"],
	[7, undefined, "7"],
])("%d points with a bonus of %s make %s", async (points, bonus, total) => {
	const gameweek = entry();
	const captain = pick(gameweek);
	const played = { status: "confirmed", teams: ["Pinara"] };
	// The points are split over two matches, 4.5 and 2 for a total of 6.5, so the footer has to
	// add them up. The third match has no statistics: it gets a status but no list of points.
	plays(gameweek, captain, played, { totalPoints: points - 2 });
	plays(gameweek, captain, played, { totalPoints: 2 });
	plays(gameweek, captain, played);
	// Without a bonus the attribute is left out altogether.
	const fields = { gameweek, player: captain, ...(bonus && { bonus }) };
	const view = await show({ ...fields, context: "dashboard" });
	expect(count(view, "kv-match-status")).toBe(3);
	expect(count(view, "kv-player-stats")).toBe(2);
	const footer = view.shadowRoot?.querySelector("footer");
	expect(footer?.textContent).toBe(`Points in this round: ${total}Finished`);
	await expectAccessible(view);

	const plain = await show(fields);
	expect(plain.shadowRoot?.querySelector("footer")?.textContent).toBe(
		"Finished",
	);
});

const relay = { details: { tag: "relay" } };
const women = { details: { tag: "women" } };

// Each name maps to the fields of a match and, as a second entry, what the player did in it. They
// are listed out of order where the sorting matters. In the horses case the second race drops out
// because he has no statistics there, while the day with bout -1 needs none and comes first.
test.each<[SportName, string, Record<string, MatchFields[]>, string[]]>([
	["cc_ski", "women", { relay: [relay], women: [women] }, ["women"]],
	["biathlon", "women", { relay: [relay], women: [women] }, ["women"]],
	["cc_ski", "manager", { relay: [relay], women: [women] }, ["relay", "women"]],
	[
		"cycling",
		"manager",
		{ sprint: [{ matchTypeEnum: 2 }], stage: [{ matchTypeEnum: 0 }], tour: [] },
		["stage", "tour"],
	],
	[
		"cycling",
		"climber",
		{ sprint: [{ matchTypeEnum: 2 }], stage: [{ matchTypeEnum: 0 }] },
		["stage", "sprint"],
	],
	[
		"horses",
		"elite",
		{
			third: [{ bout: 3 }, {}],
			second: [{ bout: 2 }],
			first: [{ bout: 1 }, {}],
			day: [{ bout: -1 }],
		},
		["day", "first", "third"],
	],
	[
		"football",
		"defender",
		{
			later: [{ startTime: "2027-01-17T14:30:00" }],
			sooner: [{ startTime: "2027-01-16T14:30:00" }],
		},
		["sooner", "later"],
	],
])("in %s a %s of %j sees %j", async (sport, position, matches, expected) => {
	const gameweek = entry({ sport });
	const picked = pick(gameweek, { position });
	// Keyed by the match itself, so that the matches of the view can be turned back into the names
	// of the table.
	const names = new Map(
		Object.entries(matches).map(([name, [fields, did]]) => [
			plays(gameweek, picked, fields, did),
			name,
		]),
	);
	const view = await show({ gameweek, player: picked });
	expect(view.realMatches.map((match) => names.get(match))).toEqual(expected);
});

test("without a match there are a name and how he stands", async () => {
	const gameweek = entry();
	const view = await show({ gameweek, player: pick(gameweek) });
	expect(count(view, "section")).toBe(0);
	expect(view.shadowRoot?.textContent).toMatch(/José Marín, .*Didn't play$/);
});
