import type { Tournament } from "../../models/tournament";
import type { User } from "../../models/user";
import type { WhiteLabel } from "../../models/white-label";

/** Between two of the tournament's own rounds all transfers are free. */
export interface WildcardRow {
	fromGameweek: number | string;
	toGameweek: number | string;
}

/** What a new tournament is sent with, under names that the stored one doesn't have. */
export interface Posted {
	isPrivate?: boolean;
	entryCode?: string;
	guaranteed?: boolean;
	satelliteTournament?: number | string | undefined;
	wildcardsAttributes?: WildcardRow[];
	openHand?: boolean;
	autospawn?: boolean;
	lateJoinPoints?: boolean;
	realPlayerCount?: number;
	password?: string | null;
	user?: User | undefined;
	whiteLabel?: WhiteLabel | undefined;
}

/** The tournament that the form makes: a record that isn't saved yet. */
export type Draft = Tournament & Posted;

/** One line of the jackpot: so many right rows win this share of the pool, in per cent. */
export interface JackpotPrize {
	count: number;
	percentage: number;
}
