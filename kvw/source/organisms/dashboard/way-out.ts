import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import { HIDDEN } from "../../services/load-team";

/** The round to show in place of one that was refused; none when there is no better one. */
export function otherRound(
	refusal: string,
	round: number,
	{ editableGameweek = 0, viewableGameweek = 0 }: Partial<Tournament>,
	team?: Pick<FantasyTeam, "extra" | "gameweeks">,
): number | undefined {
	if (refusal === HIDDEN) {
		const isAhead = round > viewableGameweek;
		return (isAhead && team?.gameweeks.length && editableGameweek) || undefined;
	}
	const joined = Object.keys(team?.extra?.joined_rounds ?? {}).map(Number);
	if (joined.length > 0) return Math.min(...joined);
	return round < editableGameweek ? editableGameweek : undefined;
}
