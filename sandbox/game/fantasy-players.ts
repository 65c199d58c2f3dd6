import { resource } from "../frame/part";
import type { FantasyPlayerCollection } from "./fantasy-player-collections";
import type { Pick } from "./line-ups";

/** One picked player. */
export interface FantasyPlayer extends Pick {
	id: number;
	fantasyPlayerCollectionId: number;
	/** In horse racing: what he has made in all rounds of the tournament. */
	score?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		/** Always empty: the players of a line-up are made from its picks when they are sent. */
		fantasyPlayers: FantasyPlayer;
	}
}

/** More than any line-up has. */
const LARGEST = 32;

export const playersOf = ({
	id,
	$picks,
}: FantasyPlayerCollection): FantasyPlayer[] =>
	$picks.map((pick, index) => ({
		id: id * LARGEST + index,
		fantasyPlayerCollectionId: id,
		...pick,
	}));

export default resource({ api: "game", name: "fantasyPlayers" });
