/*
 * Stores which players a user has starred and lets the signed-in user list, add and remove them.
 */
import { resource } from "../frame/part";

/** A player whom a user has marked with a star. */
export interface FavouritePlayer {
	id: number;
	realPlayerId: number;
	userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		favouritePlayers: FavouritePlayer;
	}
}

export default resource({
	api: "game",
	name: "favouritePlayers",
	calls: {
		GET(call) {
			const { favouritePlayers } = call.world.game;
			return {
				favouritePlayers: favouritePlayers.where("userId", call.signedIn().id),
			};
		},
		POST(call) {
			const { favouritePlayers, realPlayers } = call.world.game;
			const userId = call.signedIn().id;
			const player = realPlayers.need(Number(call.body.real_player_id));
			// Starring a player again returns the record that is already there, so repeating the
			// call adds no duplicate.
			const known = favouritePlayers
				.where("userId", userId)
				.find(({ realPlayerId }) => realPlayerId === player.id);
			return {
				favouritePlayer:
					known ?? favouritePlayers.add({ realPlayerId: player.id, userId }),
			};
		},
		"DELETE :id"(call) {
			const { favouritePlayers } = call.world.game;
			const favourite = favouritePlayers.need(call.id);
			// The owner may remove the star directly; for anyone else the call must first pass
			// `only("admin")`.
			if (favourite.userId !== call.signedIn().id) call.only("admin");
			favouritePlayers.remove(favourite);
		},
	},
});
