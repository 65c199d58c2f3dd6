import type { Tournament } from "../../models/tournament";
import { failureKey } from "../../services/network/failure";

/** The failure of a tournament that takes no more entries, or no more changes. */
export const CLOSED = "tournament.closed";

/** Of a round that has started, the server says that the next one takes the changes: the last has none. */
export const withoutNext = (error: unknown, tournament?: Tournament) =>
	failureKey(error) === "gameweek.started" && !tournament?.editableGameweek
		? { message: CLOSED }
		: error;
