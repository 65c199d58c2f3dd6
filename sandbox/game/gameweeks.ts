import { resource } from "../frame/part";

/** One entry in one round of its tournament. */
export interface Gameweek {
	id: number;
	/** The tournament's round. */
	gameweek: number;
	fantasyTeamId: number;
	tournamentId: number;
	fantasyPlayerCollectionId: number;
	previousCollectionId: number | null;
	/** Points times the sport's factor. */
	score: number;
	transferPenalty: number;
	roundRank: number | null;
	finishedPlayersCount: number;
	activePlayersCount: number;
	extra: {
		stage?: number;
		rankBefore?: number;
		rankAfter?: number;
		scoreBefore?: number;
	};
}

declare module "../frame/records" {
	interface GameRecords {
		gameweeks: Gameweek;
	}
}

export default resource({
	api: "game",
	name: "gameweeks",
	keys: { previousCollectionId: "fantasyPlayerCollections" },
});
