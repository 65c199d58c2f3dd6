import { resource } from "../frame/part";
import { playersOf } from "../game/fantasy-players";
import { matchesIn } from "../game/match-collections";

/** Something that happened in a match. */
export interface RealMatchEvent {
	id: number;
	realMatchId: number;
	realTeamId?: number;
	realPlayerId?: number;
	mainType: string;
	subType: number;
	minute: number;
	eventTime: string;
	position?: string;
	/** Running count of this kind for the player in the match. */
	n?: number;
	isCycling?: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		realMatchEvents: RealMatchEvent;
	}
}

export default resource({
	api: "game",
	name: "realMatchEvents",
	calls: {
		/** What the players of an entry's round did, the newest first. */
		GET(call) {
			const { world } = call;
			const { game } = world;
			const entry = game.gameweeks.need(call.number("gameweek_id"));
			const tournament = game.tournaments.need(entry.tournamentId);
			const players = new Set(
				playersOf(
					game.fantasyPlayerCollections.need(entry.fantasyPlayerCollectionId),
				).map(({ realPlayerId }) => realPlayerId),
			);
			const realMatchEvents = matchesIn(
				world,
				game.matchCollections.need(tournament.matchCollectionId),
				entry.gameweek,
			)
				.flatMap(({ id }) => game.realMatchEvents.where("realMatchId", id))
				.filter(({ realPlayerId }) => players.has(realPlayerId ?? 0))
				.sort((a, b) => Date.parse(b.eventTime) - Date.parse(a.eventTime));
			return call.named({ realMatchEvents });
		},
	},
});
