/*
 * Ties one user to one real player through two relations and the ids beside them, and enters the
 * record type in the global `GameRecords` map.
 */
import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { RealPlayer } from "./real-player";
import type { User } from "./user";

/** A user's mark on a real player. */
@model()
@endpoint("favourite_players")
@belongsTo("realPlayer")
@belongsTo("user")
export class FavouritePlayer extends Resource {
	declare realPlayer: RealPlayer | undefined;
	declare user: User | undefined;

	declare realPlayerId: number;
	declare userId: number;
}

declare global {
	interface GameRecords {
		FavouritePlayer: FavouritePlayer;
	}
}
