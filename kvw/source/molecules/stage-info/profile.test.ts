/*
 * Checks `profileOf` against a table of cycling rounds, from an empty one up to those at the
 * limits between flat, hilly and mountain.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { match } from "../../lib/testing/match";
import { profileOf } from "./profile";

/**
 * Without a `matchType` this counts as the stage itself.
 */
const stage = {};
const sprint = { matchType: "sprint" };
const climb = (difficulty?: number) => ({ matchType: "climb", difficulty });

test.each([
	["", [], {}],
	["time_trial", [stage], {}],
	["", [sprint], {}],
	["flat", [stage, sprint], { sprints: 1, climbs: 0 }],
	[
		"flat",
		[stage, sprint, sprint, climb(2), climb(3), climb(4)],
		{ sprints: 2, climbs: 3 },
	],
	[
		"hilly",
		[stage, sprint, sprint, climb(2), climb(3), climb(4), climb(4)],
		{ sprints: 2, climbs: 4 },
	],
	["hilly", [stage, climb(1), climb(1)], { sprints: 0, climbs: 2 }],
	[
		"mountain",
		[stage, climb(1), climb(1), climb(1)],
		{ sprints: 0, climbs: 3 },
	],
	["mountain", [stage, climb(4), climb()], { sprints: 0, climbs: 2 }],
])("%s: a round of %j", (type, matches, counts) => {
	const records = matches.map((details) => match("cycling", { details }));
	// An empty type in the table means that the result has no `type`: spreading "" adds no key.
	expect(profileOf(records)).toEqual({ ...(type && { type }), ...counts });
});
