import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { FantasyTeam } from "./fantasy-team";
import type { Season } from "./season";
import type { Tournament } from "./tournament";
import type { User } from "./user";

/** Pays one entry: to one tournament, or to any with its buy-in, perhaps of one season only. */
@model()
@endpoint("tournament_tickets", { isPaid: true, receipt: false })
@belongsTo("season")
@belongsTo("tournament")
@belongsTo("fantasyTeam")
@belongsTo("user")
@belongsTo("affiliate", "User")
@belongsTo("approver", "User")
export class TournamentTicket extends Resource {
	declare season: Season | undefined;
	declare tournament: Tournament | undefined;
	/** The entry that used the ticket. */
	declare fantasyTeam: FantasyTeam | undefined;
	/** Whose ticket it is, who handed it out, and who issued it. */
	declare user: User | undefined;
	declare affiliate: User | undefined;
	declare approver: User | undefined;

	declare seasonId: number | null | undefined;
	declare tournamentId: number | null | undefined;
	declare fantasyTeamId: number | null | undefined;
	declare affiliateId: number | null | undefined;
	declare buyIn: number;
	declare comment: string | null | undefined;
	declare ref: string | null | undefined;
	/** For whom new tickets are made. */
	declare uids: (number | string)[] | undefined;
	declare createdAt: string;
	/** The time of use, once it differs from `createdAt`. */
	declare updatedAt: string;

	isValidFor(tournament: Tournament): boolean {
		if (this.fantasyTeamId) return false;
		if (this.tournamentId) return this.tournamentId === tournament.id;
		if (Number(this.buyIn) !== tournament.buyIn) return false;
		const seasons = tournament.matchCollection?.seasonIds ?? [];
		return !this.seasonId || seasons.includes(this.seasonId);
	}
}

declare global {
	interface GameRecords {
		TournamentTicket: TournamentTicket;
	}
}
