import { resource } from "../frame/part";
import type { Pick } from "./line-ups";

/** The line-up of one entry, for a round and those after it until it is changed. */
export interface FantasyPlayerCollection {
	id: number;
	gameType: string;
	substitutes: number;
	goalkeeperSubstitutes: number;
	maxPlayersPerTeam: number;
	captains: number;
	/** Shared by entries with the same team: never changed in place. */
	$picks: readonly Pick[];
}

declare module "../frame/records" {
	interface GameRecords {
		fantasyPlayerCollections: FantasyPlayerCollection;
	}
}

export default resource({ api: "game", name: "fantasyPlayerCollections" });
