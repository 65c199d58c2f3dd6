import { resource } from "../frame/part";

/** Puts a match into a round of a match collection. */
export interface MatchInCollection {
	id: number;
	matchCollectionId: number;
	realMatchId: number;
	/** The collection's round; null = the match's own. */
	gameweek: number | null;
}

declare module "../frame/records" {
	interface GameRecords {
		matchInCollections: MatchInCollection;
	}
}

export default resource({ api: "game", name: "matchInCollections" });
