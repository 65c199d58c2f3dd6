import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import { ROUTER } from "../router";

// Forecasts have screens of their own, and pick'em tickets are filled in on one. A lobby category that
// holds nothing else bears the name of the kind, and may stand for it.

/** Where a tournament is entered. */
export function entryLink(
	tournament: Tournament,
	kind: string = tournament.type,
): string {
	if (kind === "pickem") return ROUTER.link("pickem", { tournament });
	if (kind !== "prediction") return ROUTER.link("participate", { tournament });
	const [season] = tournament.seasons ?? [];
	return ROUTER.link("predictions", { season, tournament });
}

/** Where a tournament is followed: with an entry of the user's, if there is one. */
export function dashboardLink(
	tournament: Tournament,
	kind: string = tournament.type,
	fantasyTeam?: FantasyTeam,
): string {
	if (kind === "prediction")
		return ROUTER.link("predictions-dashboard", { tournament });
	if (!fantasyTeam) return ROUTER.link("tournament", { tournament });
	const { currentGameweek, editableGameweek } = tournament;
	const round = editableGameweek ?? currentGameweek;
	return ROUTER.link("gameweek", { tournament, fantasyTeam, round });
}
