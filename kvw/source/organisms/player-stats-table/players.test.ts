/*
 * Checks the table's rules without drawing anything: which columns a match has, what a cell holds,
 * whom a filter leaves and in which order players come. The cases are tables of input and expected
 * result, with lists joined into one string so that content and order are compared together.
 * Matches and players come from the same helpers that the browser tests use.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import { type MatchFields, match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import type { Translate } from "../../services/texts/translation";
import { categoriesOf } from "./categories";
import { type Filter, filterTest } from "./filter";
import { inHockeyOrder, inOrder } from "./order";
import { valueIn } from "./values";

/**
 * Gives the key back in a wrapping, so a result shows which text was asked for and that it went
 * through the translation.
 */
const t = ((key: string) => `t(${key})`) as Translate;

// The empty fields of the last cases leave the match as the helper makes it. Poker expects an
// empty string: a sport without categories gives an empty list, not an error.
test.each<[SportName, MatchFields, string | undefined, string]>([
	[
		"football",
		{},
		undefined,
		"minutesPlayed goal assist cleanSheet concededGoal blunder keeperSave penaltySave penaltyMiss yellowCard redCard impact",
	],
	[
		"golf",
		{ bout: 0 },
		undefined,
		"rank rankDiff bout1 bout2 bout3 bout4 stroke",
	],
	[
		"cycling",
		{ bout: 0 },
		undefined,
		"rank teamVictory shirtEarned aggressive",
	],
	["cycling", { bout: 0 }, "manager", "rank"],
	["cycling", { bout: 2 }, undefined, "rank"],
	["cc_ski", { details: { matchType: "heat" } }, undefined, "rank heatPass"],
	[
		"cc_ski",
		{ details: { matchType: "heat", difficulty: 3 } },
		undefined,
		"rank",
	],
	["cc_ski", {}, undefined, "rank shirtEarned"],
	["cc_ski", {}, "manager", "rank"],
	["curling", {}, undefined, "point hitPercentage teamVictory"],
	["poker", {}, undefined, ""],
])("%s with %j has for %s the columns %s", (sport, fields, position, names) => {
	expect(categoriesOf(match(sport, fields), position).join(" ")).toBe(names);
});

test("a round of golf has twenty categories", () => {
	expect(categoriesOf(match("golf", { bout: 2 }))).toHaveLength(20);
});

// Basketball's 17 is 3 free throws, 4 field goals at 2 and 2 threes at 3. Hockey's 9 minutes are 2
// penalties of 2 and 1 of 5, and its 4 goals add up three kinds. A round not played yet gives 0.
test.each<[SportName, string, object, unknown]>([
	["hockey", "goal", { goal: 2, power_play_goal: 1, box_play_goal: 1 }, 4],
	["hockey", "penaltyMinutes", { penalty2: 2, penalty5: 1 }, 9],
	["hockey", "plusMinus", { plus_minus: -2 }, -2],
	["football", "blunder", { own_goal: 1 }, 1],
	["football", "blunder", { own_goal: 1, penalty_caused: 1 }, 2],
	["football", "cleanSheet", { clean_sheet: 1 }, "✓"],
	[
		"basket",
		"points",
		{ freethrow_goal: 3, field_goal: 4, threepoint_goal: 2 },
		17,
	],
	["cricket", "stumping", { stumping: 1, run_out: 2 }, 3],
	["golf", "bout2", { bouts: [70, 68] }, 68],
	["golf", "bout3", { bouts: [70, 68] }, 0],
	["cycling", "shirtEarned", { green_shirt: 1 }, "t(shirt.green)"],
	["cycling", "shirtEarned", {}, 0],
])("in %s the cell of %s for %j holds %s", (sport, category, stats, value) => {
	const record = played(match(sport), { stats });
	expect(valueIn(record, category, t)).toBe(value);
});

/**
 * Created once and shared by all the cases below, which only filter it.
 */
const duel = match("football", { teams: ["Rovers", "United"] });
const squad = [
	played(duel, { name: "keeper", position: "goalkeeper" }),
	played(duel, { name: "sub", position: "forward", lineup: "bench" }),
	played(duel, { name: "injured", position: "forward", lineup: "injured" }),
	played(duel, { name: "guest", position: "forward", side: "away", batch: 2 }),
];

// The injured player is missing even with an empty filter, since only a confirmed or bench lineup
// counts. A batch of 0 filters nothing, so the last case gives the same as the side alone.
test.each<[Filter, string]>([
	[{}, "keeper sub guest"],
	[{ side: "home" }, "keeper sub"],
	[{ side: "away" }, "guest"],
	[{ position: "forward" }, "sub guest"],
	[{ excludePosition: "forward" }, "keeper"],
	[{ excludePositions: ["goalkeeper"] }, "sub guest"],
	[{ batch: 2 }, "guest"],
	[{ batch: 0, side: "home" }, "keeper sub"],
])("%j leaves %s", (filter, names) => {
	const left = squad.filter(filterTest(duel, filter));
	expect(left.map(({ realPlayer }) => realPlayer?.name).join(" ")).toBe(names);
});

// The match has only a team at index 0, so "away" finds none. The test must then refuse everybody
// rather than drop the condition on the team.
test("a side without a team has no players", () => {
	const lone = match("football", { teams: ["Rovers"] });
	const record = played(lone, { side: "away" });
	expect([record].filter(filterTest(lone, { side: "away" }))).toEqual([]);
});

const names = (records: readonly { realPlayer: unknown }[]) =>
	records
		.map(({ realPlayer }) => (realPlayer as { name: string }).name)
		.join(" ");

// Without a rank the key is infinite: "none" comes last when rising and first when falling. By
// stroke only "first" has a figure, so the other three are equal and keep captain, youth, climber
// in both directions.
test.each([
	["rank", true, "first second third none"],
	["rank", false, "none third second first"],
	// Equals stand by position both ways.
	["stroke", true, "none third second first"],
	["stroke", false, "first none third second"],
])("by %s, rising: %s, come %s", (sortBy, isRising, order) => {
	const cup = match("cycling", { bout: 0 });
	const records = [
		played(cup, { name: "third", position: "youth", stats: { rank: 3 } }),
		played(cup, { name: "none", position: "captain" }),
		played(cup, { name: "first", stats: { rank: 1, stroke: 9 } }),
		played(cup, { name: "second", position: "climber", stats: { rank: 2 } }),
	];
	expect(names(inOrder(records, { sortBy, isRising }, t))).toBe(order);
});

// Not rising is the order of `hockey` itself: fewest seconds first, or forwards before the keeper.
// Rising turns the whole list round, equals included.
test.each([
	["minutesPlayed", false, "quick slow keeper"],
	["minutesPlayed", true, "keeper slow quick"],
	["positionIndex", false, "quick slow keeper"],
	["positionIndex", true, "keeper slow quick"],
])("in hockey, by %s, rising: %s, come %s", (sortBy, isRising, order) => {
	const game = match("hockey", { teams: ["Frostvik", "Torvalla"] });
	const row = (
		name: string,
		position: string,
		shirt: number,
		seconds: number,
	) =>
		played(game, {
			name,
			position,
			stats: { shirt, seconds_played: seconds },
		});
	// The forwards share a position, so their shirts decide: 9 comes before 88 as a number, though
	// it would not as text.
	const records = [
		row("keeper", "goalkeeper", 1, 3600),
		row("slow", "forward", 88, 900),
		row("quick", "forward", 9, 840),
	];
	// Without a season of hockey the records would come back in the order they were given.
	const { season } = game;
	expect(names(inHockeyOrder(records, { sortBy, isRising, season }))).toBe(
		order,
	);
});
