import type { Answer } from "../../lib/model";
import type { Gameweek } from "../../models/gameweek";
import type { RealTeamMembership } from "../../models/real-team-membership";
import type { Tournament } from "../../models/tournament";
import loadTeam from "../../services/load-team";
import { loadPickable } from "../../services/teams/pickable-players";

/** The players of a stored entry. The answer is the one that the builder has started from. */
async function loadEntered(
	tournament: Tournament,
	{ fantasyTeam: team }: Gameweek,
): Promise<RealTeamMembership[]> {
	const answer = await loadTeam({ team, tournament, context: "edit" });
	if (answer.tournament !== tournament) return [];
	return (answer.fantasyPlayers ?? []).flatMap(
		({ realTeamMembership }) => realTeamMembership ?? [],
	);
}

/**
 * Loads who can be picked in a tournament, and whoever is in the entry that is being changed: some of
 * its players may have left their league since.
 */
export async function loadList(
	tournament: Tournament,
	entered?: Gameweek | false,
): Promise<Answer> {
	const [answer, others] = await Promise.all([
		loadPickable(tournament),
		entered ? loadEntered(tournament, entered) : [],
	]);
	const all = new Set([...(answer.realTeamMemberships ?? []), ...others]);
	return { ...answer, realTeamMemberships: [...all] };
}
