/*
 * Checks the figure in a tile and the number of tiles, without drawing anything. The first table
 * sends a record through tileValue, the second a position through tilesFor. Between them they hold
 * the rates, the fallbacks and the rule that nothing is told as 0.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import { seasonOf } from "../../lib/testing/match";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Translate } from "../../services/texts/translation";
import { tilesFor } from "./tiles";
import { tileValue } from "./values";

/**
 * Answers with the key and the value, so that an expected text such as "prize_money_value 5" shows
 * what was asked for.
 */
const t = ((key: string, { value }: { value?: unknown } = {}) =>
	`${key} ${value}`) as Translate;

const show = (sport: SportName, name: string, stats: object, position = "") =>
	tileValue(
		RealPlayerMatchStat.create({
			seasonId: seasonOf(sport).id,
			gameType: sport,
			position,
			stats,
		}),
		name,
		sport,
		t,
	);

// The last column is the position, which changes the rate for horses: 3 finishes are 3 × 100 = 300
// for a horse, but 3 × 4 = 12 for a rider.
test.each<[SportName, string, object, string | number, string?]>([
	["football", "goal", { goal: 3 }, 3],
	["football", "goal", {}, 0],
	["cricket", "runAverage", { run: 31, started: 4 }, "7.75"],
	["cricket", "runAverage", { run: 31 }, 0],
	["cricket", "wicketAverage", { started: 4 }, 0],
	// Ten matches don't make it a tenth.
	[
		"cricket",
		"economyRateAverage",
		{ conceded_run: 150, over: 20, started: 10 },
		"7.50",
	],
	["horses", "finishedPoints", { finished: 3 }, 300, "elite"],
	["horses", "finishedPoints", { finished: 3 }, 12, "rider"],
	["horses", "gallopPoints", { gallop: 2 }, -40, "coach"],
	["horses", "disqualifiedPoints", {}, 0, "coach"],
	["horses", "prizeMoney", { prize_money: 5000 }, 50, "age3"],
	["horses", "prizeMoney", { prize_money: 5000 }, 2, "coach"],
	["horses", "prizeMoneyTotal", { prize_money: 5 }, "prize_money_value 5"],
	["horses", "prizeMoneyTotal", {}, 0],
	["golf", "rank2_rank3_top10", { rank2: 1, rank3: 2 }, 2],
	["golf", "rank2_rank3_top10", { rank2: 1, top10: 4 }, 4],
	["golf", "rank2_rank3_top10", {}, 0],
	["biathlon", "points.timeRank", { time_rank1: 1 }, 10],
])("in %s %s of %j is %s", (sport, name, stats, value, position) => {
	// toBe is strict here: the text "7.50" isn't the number 7.5, and -0 isn't 0. The latter
	// matters for disqualifiedPoints, where 0 × -100 gives -0 before it is rounded.
	expect(show(sport, name, stats, position)).toBe(value);
});

// Hockey has no row of its own and so stands for the fallback to football's 12 names.
test.each<[SportName, string, number]>([
	["hockey", "forward", 12],
	["horses", "age4", 8],
	["horses", "rider", 12],
	["cycling", "climber", 8],
	["cycling", "manager", 1],
	["cc_ski", "manager", 1],
])("in %s a %s has %i tiles", (sport, position, count) => {
	const tiles = tilesFor(sport, { position });
	expect(tiles).toHaveLength(count);
	expect(tiles.at(-1)).toBe("totalPoints");
});
