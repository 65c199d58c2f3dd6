import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import type { User } from "../../models/user";

export interface EntryPrice {
	buyIn: number;
	rake: number;
}

/** What an entry costs somebody: whoever made a tournament in several copies pays for each of them. */
export function entryPrice(tournament: Tournament, user?: User): EntryPrice {
	const { buyIn, copies, freeroll, rake } = tournament;
	const isCreator = user !== undefined && tournament.user === user;
	const times = freeroll ? 0 : isCreator ? (copies ?? 1) : 1;
	return {
		buyIn: exact((buyIn || 0) * times),
		rake: exact((rake || 0) * times),
	};
}
