/*
 * Checks the lookups that turn a sport into its rules, translation keys and display flags. They
 * are plain functions and tables, so nothing has to be set up or reset between tests.
 */
import { expect, test } from "vitest";
import { rules } from "../../../kelvane-rules";
import { camelCase, snakeCase } from "../lib/util";
import { sportRelevancy } from "./sport-relevancy";
import { positionKey, sportRules, sportsInverted } from "./sport-rules";

test("records can be looked up by sport and by id", () => {
	expect(sportRules.curling).toEqual({ sport: "curling", captain: 0.5 });
	expect(sportRules.five_a_side).toBeUndefined();
	expect(sportsInverted[130]).toBe("cricket");
});

// Empty and null parts fall back alike: a position becomes "null", a namespace "short". A missing
// sport leaves its segment empty, hence the two dots in a row.
test.each([
	[["hockey", "defender"], "@sport_rules.hockey.positions.short.defender"],
	[["hockey", "", "long"], "@sport_rules.hockey.positions.long.null"],
	[[null, "player", ""], "@sport_rules..positions.short.player"],
] as const)("positionKey of %j", (parts, key) => {
	expect(positionKey(...parts)).toBe(key);
});

test("every statistic is found by the name that records give it", () => {
	for (const table of Object.values(rules)) {
		for (const key of Object.keys(table ?? {})) {
			expect(snakeCase(camelCase(key))).toBe(key);
		}
	}
});

// Flags stand in the order in which sportRelevancy returns them, because the true ones are joined
// into one string. An empty sport gives no flags at all.
test.each([
	[
		"cycling",
		"hasSide hasStages hasMultiplierDisplay hasEndTime hasStageFinishes hasLiveEvents",
	],
	["football", "hasOpponent hasSide hasMinutesPlayed hasLiveEvents"],
	["basket", "hasOpponent hasSide hasMinutesPlayed"],
	["curling", "hasOpponent hasSide hasScoreboard"],
	["horses", "hasSide hasPeriods hasLiveEvents"],
	["golf", "hasLiveEvents"],
	["five_a_side", "hasOpponent"],
	["", ""],
])("%s has %s", (sport, flags) => {
	const relevant = Object.entries(sportRelevancy(sport))
		.filter(([, isRelevant]) => isRelevant)
		.map(([flag]) => flag);
	expect(relevant.join(" ")).toBe(flags);
});
