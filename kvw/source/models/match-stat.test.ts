/*
 * Runs sample statistics through `RealPlayerMatchStat` and compares the points, the shown counts
 * and the column lists with worked values. `stat` builds the record that the cases look at, and
 * the sport reaches it through the league of its season. Its last argument drops the match, which
 * turns a match record into a season sum with another display. Records are kept by id, so a second
 * `create` with the same id changes the record at hand instead of making another.
 */
import "../lib/model/testing";
import { expect, test } from "vitest";
import { RealPlayerMatchStat } from ".";

/**
 * Counted up before use, so that no two calls of `stat` share a record, a season or a match.
 */
let next = 100;

/** A player's statistics in a match; in the whole season with `isSum`. */
const stat = (sport: string, position: string, stats: object, isSum = false) =>
	RealPlayerMatchStat.create({
		id: ++next,
		position,
		season: { id: next, league: { id: next, gameType: sport } },
		realMatch: isSum ? null : { id: next, seasonId: next },
		stats,
	});

// Keys come in snake case and leave in camel case. Groups are summed beside their parts: the
// climber's 180 + 9 + 3 gives `race` 192, and the captain's sprint 40 and climb 48 give `rank` 88.
// Events that earn nothing in the position or are unknown leave no key, as for the forward with
// `conceded_goal` and `unheard_of`.
test.each([
	[
		"football",
		"midfielder",
		{ goal: 1, assist: 2, playtime1: 1, playtime60: 1, yellow_card: 1 },
		{
			goal: 5,
			assist: 6,
			playtime1: 1,
			playtime60: 1,
			yellowCard: -1,
			minutesPlayed: 2,
		},
	],
	["football", "defender", { conceded_goal: 3 }, { concededGoal: -1 }],
	["football", "defender", { conceded_goal: 1 }, { concededGoal: 0 }],
	["football", "forward", { conceded_goal: 3, unheard_of: 9 }, {}],
	["football", "goalkeeper", { keeper_save: 7 }, { keeperSave: 2 }],
	["hockey", "forward", { shot: 3, sport: "hockey" }, { shot: 1.5 }],
	["hockey", "goalkeeper", { keeper_save: 7 }, { keeperSave: 1.4 }],
	["hockey", "forward", { plus_minus: -3 }, { plusMinus: -3 }],
	["dota2", "core", { last_hits: 250 }, { lastHits: 6 }],
	[
		"rugby_union",
		"half_fly",
		{ impact_positive: 1, impact_negative: 1 },
		{ impactPositive: 1, impactNegative: -1 },
	],
	[
		"cycling",
		"climber",
		{ rank3: 1, top49: 1, finished: 1, green_shirt: 1 },
		{
			rank3: 180,
			top49: 9,
			finished: 3,
			greenShirt: 60,
			race: 192,
			rank: 192,
			shirtEarned: 60,
		},
	],
	["cycling", "manager", { rank1: 1 }, { rank1: 160, race: 160, rank: 160 }],
	[
		"cycling",
		"captain",
		{ sprint_rank1: 1, climb1_rank2: 1 },
		{ sprintRank1: 40, climb1Rank2: 48, sprint: 40, climb: 48, rank: 88 },
	],
	[
		"cricket",
		"bowler",
		{ wicket_t20: 2, wicket_odi: 1 },
		{ wicketT20: 20, wicketOdi: 12, wicket: 32 },
	],
	["poker", "player", { goal: 1 }, {}],
])("in %s a %s with %j earns %j", (sport, position, stats, points) => {
	// `toEqual` passes over undefined values but not over a 0, so the defender's single conceded
	// goal must appear as `concededGoal: 0`.
	expect(stat(sport, position, stats).points).toEqual(points);
});

test("points follow the statistics, which are replaced as a whole", () => {
	const record = stat("football", "forward", { goal: 1, assist: 1 });
	expect(record.points).toEqual({ goal: 4, assist: 3 });
	// Same id, new statistics: the assist is gone rather than merged, and 2 goals at 4 make 8.
	RealPlayerMatchStat.create({ id: record.id, stats: { goal: 2 } });
	expect(record.points).toEqual({ goal: 8 });
	// A new position alone must change the points too: 2 goals at a defender's 6 make 12.
	record.position = "defender";
	expect(record.points).toEqual({ goal: 12 });
	// Null reads back as an empty object, so callers can count without a check.
	record.stats = null;
	expect([record.stats, record.points, record.count("goal")]).toEqual([
		{},
		{},
		0,
	]);
});

test.each([
	// sport, statistics, category, in a match, in a season
	["football", { goal: 2 }, "goal", 2, 2],
	["football", { clean_sheet: 1 }, "cleanSheet", "✓", 1],
	["football", {}, "cleanSheet", 0, 0],
	["football", { own_goal: 1, shootout_caused: 2 }, "blunder", 3, 3],
	["football", { impact: 2 }, "impact", "+", 2],
	["football", { impact: -1 }, "impact", "-", -1],
	["football", { impact_negative: 1 }, "impact", "-", 0],
	["basket", { triple_double: 1, double_double: 4 }, "doubles", "3x", "5 (1)"],
	["basket", { double_double: 1 }, "doubles", "2x", "1 (0)"],
	["basket", {}, "doubles", 0, 0],
	[
		"hockey",
		{ sport: "hockey", team_victory: 2 },
		"teamVictory",
		"✓✓",
		"2 (0)",
	],
	[
		"hockey",
		{ sport: "hockey", team_victory: 2, overtime_victory: 1 },
		"teamVictory",
		"✓",
		"3 (1)",
	],
	["curling", { team_victory: 2 }, "teamVictory", "✓", 2],
	["hockey", { team_goal: 2, conceded_goal: 1 }, "plusMinus", 0, 0],
	["hockey", { plus_minus: -2 }, "plusMinus", -2, -2],
	[
		"cycling",
		{ green_shirt: 1, yellow_shirt: 1 },
		"shirtEarned",
		"shirt.yellow",
		"shirt.yellow",
	],
	["rugby_union", { started: 1, substitution: 1 }, "attendance", "+", "+"],
	["curling", { point: 7 }, "point", 7, 7],
	["cricket", { over: 3.5 }, "over", 3.3, 3.3],
	["cricket", { over: 3 + 5 / 6 }, "over", 3.5, 3.5],
	["cricket", { over: 3.9999999999 }, "over", 4, 4],
	["cricket", { over: 3.5, conceded_run: 27 }, "economyRate", 7.71, 7.71],
	["cricket", { conceded_run: 27 }, "economyRate", 0, 0],
	["cricket", { run: 45, ball: 30 }, "strikeRate", 150, 150],
	["cricket", { run: 29, ball: 50 }, "strikeRate", 58, 58],
	["cricket", { run: 2, ball: 3 }, "strikeRate", 66, 66],
	["cricket", { run: 2 }, "strikeRate", 0, 0],
])(
	"in %s %j shows as %s %s, in a sum %s",
	(sport, stats, category, one, sum) => {
		// `toBe` also tells a number from a text, so "2 (0)" and 2 are different results.
		expect(stat(sport, "bowler", stats).count(category)).toBe(one);
		expect(stat(sport, "bowler", stats, true).count(category)).toBe(sum);
	},
);

test("a rider's position multiplies his points", () => {
	// These are the points before the multiplier: 60 and 20, times 3, are the 180 and 60 of the
	// climber in the first table.
	const rider = stat("cycling", "climber", { rank3: 1, green_shirt: 1 });
	expect([
		rider.multiplierDisplay,
		rider.racePoints,
		rider.shirtPoints,
	]).toEqual(["3x", 60, 20]);
	expect(rider.climbPoints).toBe(0);
	expect(stat("cycling", "manager", {}).multiplier).toBe(1);
});

test("each sport has its columns, goalkeepers and horse people their own", () => {
	const columns = (sport: string, position: string) =>
		stat(sport, position, {}).categories;
	const { hockeyKeeper, horseRider, horses } = RealPlayerMatchStat.categories;
	// `toBe` asks for the very list of the class, not a copy of it.
	expect(columns("hockey", "goalkeeper")).toBe(hockeyKeeper);
	expect(columns("horses", "coach")).toBe(horseRider);
	expect(columns("horses", "elite")).toBe(horses);
	expect(columns("poker", "player")).toEqual([]);
	expect(columns("football", "forward")).toContain("impact");
	expect(columns("football", "forward")).not.toContain("bonus");

	// Without a match the league of the season isn't enough to choose columns; `gameType` has to
	// be set on the sum itself.
	const sum = stat("hockey", "forward", {}, true);
	expect(sum.categories).toEqual([]);
	sum.gameType = "hockey";
	expect(sum.categories).toBe(RealPlayerMatchStat.categories.hockey);
});

test("the server's points are in the sport's units", () => {
	const record = stat("hockey", "forward", {});
	// Hockey points arrive as tenths, so 125 reads as 12.5; a record whose sport isn't known gives
	// the number unchanged.
	record.totalPoints = 125;
	expect(record.totalPoints).toBe(12.5);
	expect(RealPlayerMatchStat.create({ totalPoints: 7 }).totalPoints).toBe(7);
});
