import { resource } from "../frame/part";

type Person = { id: number; uid: number; name: string };

/** Pays the buy-in of one entry. */
export interface TournamentTicket {
	id: number;
	/** Valid for this tournament alone … */
	tournamentId: number | null;
	/** … else for those with this buy-in, in that season when one is set. */
	buyIn: number;
	seasonId: number | null;
	/** The entry that used it. */
	fantasyTeamId: number | null;
	user?: Person;
	affiliate?: Person;
	approver?: Person;
	ref?: string;
	comment?: string;
	createdAt: string;
	/** The same text as `createdAt` while the ticket is unused. */
	updatedAt: string;
	$userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		tournamentTickets: TournamentTicket;
	}
}

export default resource({ api: "game", name: "tournamentTickets" });
