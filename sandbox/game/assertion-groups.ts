import { resource } from "../frame/part";

/** What a book, a pick'em row or a question is about. */
export interface AssertionGroup {
	id: number;
	/**
	 * "duel" has sides alone, "match" the draw as well, "pivot" a line to stay under or go over, and
	 * "manual" whatever a question offers.
	 */
	game: "match" | "duel" | "pivot" | "manual";
	event: "goals" | "points";
}

declare module "../frame/records" {
	interface GameRecords {
		assertionGroups: AssertionGroup;
	}
}

export default resource({ api: "game", name: "assertionGroups" });
