import { uniq } from "../../lib/util";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { StageRanks } from "../player-match/player-match";

interface Choice {
	/** "history" for what is over, the last first; "fixtures" for what is to come. */
	type?: string | undefined;
	limit?: number | undefined;
	sport?: string | undefined;
	position?: string | undefined;
}

/** Those of a player's matches that a list shows. One that is being played is in neither. */
export function selected(
	matches: readonly RealMatch[],
	{ type, limit, sport, position }: Choice,
): RealMatch[] {
	const isHistory = type === "history";
	const byTime = isHistory ? matches.toReversed() : matches;
	// The parts of a tour's stage or of a golf tournament are no matches by themselves.
	const hasParts = sport === "cycling" || sport === "golf";
	const shown = byTime
		.filter((match) => (isHistory ? match.isEnded : !match.isStarted))
		.filter(({ bout }) => !hasParts || !bout)
		.filter((match) => match.isOpenTo(position))
		.slice(0, limit)
		.filter(({ gameweek }) => gameweek > 0);
	return sport === "golf" ? uniq(shown, ({ gameweek }) => gameweek) : shown;
}

/** What a rider did on the climbs and in the sprints of a stage. */
export function stageRanks(
	stats: readonly RealPlayerMatchStat[],
	gameweek: number,
): StageRanks {
	const ranks = { climb: [] as number[], sprint: [] as number[] };
	let climbPoints = 0;
	let sprintPoints = 0;
	for (const record of stats) {
		const { realMatch } = record;
		const type = realMatch?.matchType;
		if (realMatch?.gameweek !== gameweek) continue;
		if (type !== "climb" && type !== "sprint") continue;
		climbPoints += record.climbPoints;
		sprintPoints += record.sprintPoints;
		const rank = Number(record.stats.rank);
		if (rank) ranks[type].push(rank);
	}
	return {
		climbRanks: ranks.climb,
		climbPoints,
		sprintRanks: ranks.sprint,
		sprintPoints,
	};
}
