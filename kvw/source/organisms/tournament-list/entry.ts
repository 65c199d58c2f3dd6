import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";

/** Who looks at the list, and what is his. */
export interface Visitor {
	userRole: string;
	fantasyTeams: FantasyTeam[];
	tournamentTickets: TournamentTicket[];
}

/** They run games, or bring players to them. */
const outsiders = ["admin", "affiliate"];

export const teamsIn = (
	{ fantasyTeams }: Visitor,
	{ id }: Tournament,
): FantasyTeam[] =>
	fantasyTeams.filter(({ tournamentId }) => tournamentId === id);

export function canEnter(visitor: Visitor, tournament: Tournament): boolean {
	const { entriesPerUser, isDummy, placesLeft, suspended } = tournament;
	if (suspended || isDummy || outsiders.includes(visitor.userRole))
		return false;
	return (
		!tournament.isClosed &&
		placesLeft > 0 &&
		teamsIn(visitor, tournament).length < entriesPerUser
	);
}

/** Whether a ticket pays the visitor's next entry. */
export const hasTicket = (visitor: Visitor, tournament: Tournament): boolean =>
	visitor.tournamentTickets.some((ticket) => ticket.isValidFor(tournament)) &&
	canEnter(visitor, tournament);
