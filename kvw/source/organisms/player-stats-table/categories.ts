/*
 * Chooses which categories a match's table has as columns, and in which order. `categoriesOf`
 * looks first in `own`, where a sport has either a fixed list or a function of match and position,
 * and then falls back to the list of the model.
 */
import type { SportName } from "../../../../kelvane-rules";
import type { RealMatch } from "../../models/real-match";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";

/** What only a whole tournament has. */
const golfTournament = [
	"missedCut",
	"majorLeague",
	"worldChampionship",
	"rankDiff",
];

/**
 * Worked out once, when the module loads, from the model's list: a category added there turns up
 * in each round's table unless it is named above.
 */
const golfRound = (RealPlayerMatchStat.categories.golf ?? []).filter(
	(name) => !golfTournament.includes(name),
);

const golfOverall = [
	"rank",
	"rankDiff",
	"bout1",
	"bout2",
	"bout3",
	"bout4",
	"stroke",
];

function skiing({ difficulty, matchType }: RealMatch, position?: string) {
	// A missing difficulty counts as 0, so such a heat has `heatPass`. With a difficulty of 3 it
	// falls through, and not being "normal" either, it keeps the rank alone.
	if (matchType === "heat" && Number(difficulty ?? 0) < 3)
		return ["rank", "heatPass"];
	return matchType === "normal" && position !== "manager"
		? ["rank", "shirtEarned"]
		: ["rank"];
}

type Categories =
	| readonly string[]
	| ((match: RealMatch, position?: string) => readonly string[]);

/** Where a match's table differs from the list of what one player did. */
const own: Partial<Record<SportName, Categories>> = {
	football: [
		"minutesPlayed",
		"goal",
		"assist",
		"cleanSheet",
		"concededGoal",
		"blunder",
		"keeperSave",
		"penaltySave",
		"penaltyMiss",
		"yellowCard",
		"redCard",
		"impact",
	],
	hockey: [
		"minutesPlayed",
		"penaltyMinutes",
		"shootoutCaused",
		"teamVictory",
		"hit",
		"shot",
		"goal",
		"assist",
		"cleanSheet",
		"keeperSave",
		"plusMinus",
	],
	basket: [
		"minutesPlayed",
		"threepointGoal",
		"fieldGoal",
		"freethrowGoal",
		"points",
		"rebound",
		"assist",
		"steal",
		"block",
		"turnover",
		"doubles",
	],
	// A `bout` of 0 or none means the overall table, with a column for each of four rounds.
	golf: ({ bout }) => (bout ? golfRound : golfOverall),
	cycling: ({ bout }, position) =>
		bout || position === "manager"
			? ["rank"]
			: ["rank", "teamVictory", "shirtEarned", "aggressive"],
	cc_ski: skiing,
	cricket: [
		"ball",
		"run",
		"boundary",
		"six",
		"duckDismissal",
		"over",
		"concededRun",
		"wicket",
		"maidenOver",
		"caught",
		"stumping",
		"runOutThrown",
		"runOutCaught",
		"economyRate",
		"strikeRate",
	],
	rugby_union: [
		"minutesPlayed",
		"tryGoal",
		"conversion",
		"assist",
		"dropGoal",
		"penaltyMiss",
		"yellowCard",
		"redCard",
		"turnover",
		"turnoverConceded",
		"tackle",
		"meterGained",
		"impact",
		"attendance",
	],
};

/** What a match's table tells of the players of a position, in the order of its columns. */
export function categoriesOf(
	match: RealMatch,
	position?: string,
): readonly string[] {
	const { sport } = match;
	if (!sport) return [];
	// Curling, for example, has no entry in `own` and takes the model's list; a sport in neither
	// has no categories.
	const categories = own[sport] ?? RealPlayerMatchStat.categories[sport] ?? [];
	return typeof categories === "function"
		? categories(match, position)
		: categories;
}
