import { resource } from "../frame/part";
import type { Tournament } from "./tournaments";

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
		/** The last round of the stage that this one belongs to. */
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

/** The stages of a tournament in their order, each by its last round. */
export const stagesOf = ({ details }: Tournament): number[] =>
	Object.keys(details.stages ?? {})
		.map(Number)
		.sort((one, other) => one - other);

/** The stage that a round belongs to. */
export const stageOf = (
	tournament: Tournament,
	round: number,
): number | undefined => stagesOf(tournament).find((last) => last >= round);

export default resource({
	api: "game",
	name: "gameweeks",
	keys: { previousCollectionId: "fantasyPlayerCollections" },
});
