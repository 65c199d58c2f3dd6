import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";

/** The match of a round that is nearest to now: the last one of the past, the first one of the future. */
export function firstMatch(
	{ currentMatch, currentRound }: Season,
	round: number | undefined,
	matches: readonly RealMatch[],
): RealMatch | undefined {
	if (round === currentRound) return currentMatch;
	return Number(round) > Number(currentRound) ? matches[0] : matches.at(-1);
}
