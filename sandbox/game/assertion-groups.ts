import { resource } from "../frame/part";

/** What a book is about. */
export interface AssertionGroup {
	id: number;
	/** "duel" has two sides, "match" the draw as well, and "pivot" a line to stay under or go over. */
	game: "match" | "duel" | "pivot";
	event: "goals" | "points";
}

declare module "../frame/records" {
	interface GameRecords {
		assertionGroups: AssertionGroup;
	}
}

export default resource({ api: "game", name: "assertionGroups" });
