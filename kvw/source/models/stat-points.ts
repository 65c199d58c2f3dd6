import {
	type PositionName,
	type RuleEntry,
	rules,
} from "../../../kelvane-rules";
import { camelCase } from "../lib/util";
import { round } from "./rounding";

/** Counts by camel-case name; a few are no counts. */
export interface Stats {
	readonly sport?: string;
	readonly bouts?: readonly number[];
	readonly [name: string]: number | string | readonly number[] | undefined;
}

/** Points by the name of a statistic, and by those that sum up several. */
export type Points = Readonly<Record<string, number>>;

/** "rank1", "rank2" … */
const places = (name: string, count: number): string[] =>
	Array.from({ length: count }, (_, index) => `${name}${index + 1}`);

/** What is summed up under which name. The order counts: `rank` takes in sums of before. */
const sums: readonly (readonly [name: string, parts: readonly string[]])[] = [
	["minutesPlayed", ["playtime1", "playtime15", "playtime60", "playtime90"]],
	["blunder", ["ownGoal", "penaltyCaused", "shootoutCaused"]],
	["double", ["doubleDouble", "tripleDouble"]],
	["concededGoal", ["concededNGoals"]],
	["keeperSave", ["keeperNSaves"]],
	["bonus", places("bonus", 3)],
	["penaltyMinutes", ["penaltyNMinutes"]],
	["impact", ["impactPositive", "impactNegative"]],
	["teamVictory", ["overtimeVictory"]],
	["stroke", ["under65", "under70"]],
	[
		"race",
		[
			"rank1Major",
			"rank2Major",
			"rank3Major",
			...[10, 29, 30, 40, 44, 45, 49, 50, 99].map((place) => `top${place}`),
			"finished",
			"finishedMajor",
			...places("rank", 20),
		],
	],
	[
		"heat",
		[
			"heat0Top10",
			"heat0Top20",
			"heat0Top30",
			...places("heat0Rank", 7),
			...places("heat1Rank", 6),
			...places("heat2Rank", 6),
			...places("heat3Rank", 6),
		],
	],
	["sprint", places("sprintRank", 15)],
	[
		"climb",
		[
			...places("climb0Rank", 6),
			...places("climb1Rank", 6),
			...places("climb2Rank", 4),
			...places("climb3Rank", 2),
			...places("climb4Rank", 1),
		],
	],
	["time", [...places("time0Rank", 10), ...places("time1Rank", 10)]],
	["timeRank", places("timeRank", 10)],
	["round1Rank", places("round1Rank", 10)],
	["round2Rank", places("round2Rank", 10)],
	["loopRank", places("loopRank", 10)],
	["rank", ["race", "sprint", "climb", "heat", "time"]],
	["rankDiff", ["up10", "up20"]],
	[
		"shirtEarned",
		["yellowShirt", "greenShirt", "climberShirt", "youthShirt", "winnerShirt"],
	],
	["hitPercentage", ["percentage60", "percentsOver60"]],
	["point", ["points"]],
	[
		"economyRate",
		["Great", "Good", "Okay", "Bad", "Worse", "Awful"].map(
			(band) => `economy${band}`,
		),
	],
	["strikeRate", ["strikeRateBad", "strikeRateWorse", "strikeRateAwful"]],
];

/** In cricket the same feat has other points in each kind of match. */
const cricketSums = [
	"duckDismissal",
	"wicket",
	"maidenOver",
	"century",
	"halfCentury",
	"wicketHaul4",
	"wicketHaul5",
].map((name) => [name, [`${name}T20`, `${name}Odi`, `${name}Test`]] as const);

/** The rules of each sport by camel-case name, as statistics have them. */
const tables: Readonly<Record<string, ReadonlyMap<string, RuleEntry>>> =
	Object.fromEntries(
		Object.entries(rules).map(([sport, table]) => [
			sport,
			new Map(
				Object.entries(table).map(([key, rule]) => [camelCase(key), rule]),
			),
		]),
	);

/** What an event is worth to a player of a position. */
export const pointsFor = (rule: RuleEntry, position?: string | null): number =>
	typeof rule === "number"
		? rule
		: (rule[position as PositionName] ?? rule.all ?? 0);

/** What a player's statistics earn, each by itself and summed up for display. */
export function pointsOf(
	sport: string,
	position: string,
	stats: Stats,
): Points {
	const table = tables[sport];
	if (!table) return {};
	const points: Record<string, number> = {};
	for (const [name, count] of Object.entries(stats)) {
		const rule = table.get(name);
		if (typeof count !== "number" || rule === undefined) continue;
		const worth = pointsFor(rule, position);
		const n = typeof rule === "number" ? 1 : (rule.n ?? 1);
		if (worth) points[name] = worth * Math.floor(count / n);
	}
	for (const [name, parts] of sport === "cricket"
		? [...sums, ...cricketSums]
		: sums) {
		const total = parts.reduce(
			(sum, part) => sum + (points[part] ?? 0),
			points[name] ?? 0,
		);
		if (total) points[name] = total;
	}
	for (const name of Object.keys(points))
		points[name] = round(points[name] ?? 0, 2);
	return points;
}
