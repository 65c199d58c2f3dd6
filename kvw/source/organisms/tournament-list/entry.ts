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

/** Whether anybody can still enter. */
export const takesEntries = ({
	isClosed,
	isDummy,
	placesLeft,
	suspended,
}: Tournament): boolean =>
	!suspended && !isDummy && !isClosed && placesLeft > 0;

export const canEnter = (visitor: Visitor, tournament: Tournament): boolean =>
	takesEntries(tournament) &&
	!outsiders.includes(visitor.userRole) &&
	teamsIn(visitor, tournament).length < tournament.entriesPerUser;

/** Whether a ticket pays the visitor's next entry. */
export const hasTicket = (visitor: Visitor, tournament: Tournament): boolean =>
	visitor.tournamentTickets.some((ticket) => ticket.isValidFor(tournament)) &&
	canEnter(visitor, tournament);
