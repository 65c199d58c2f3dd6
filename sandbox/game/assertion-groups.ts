import { resource } from "../frame/part";

/** What a book, a pick'em row or a question is about. */
export interface AssertionGroup {
	id: number;
	/**
	 * "duel" has sides alone, "match" the draw as well, "pivot" a line to stay under or go over, "range"
	 * several of them, "vnil" a win without a goal against, and "manual" whatever a question offers.
	 */
	game: "match" | "manual" | "duel" | "pivot" | "range" | "total" | "vnil";
	event:
		| "points"
		| "clean_sheet"
		| "penalty"
		| "red_card"
		| "yellow_card"
		| "goals"
		| "assists"
		| "progress";
}

declare module "../frame/records" {
	interface GameRecords {
		assertionGroups: AssertionGroup;
	}
}

export default resource({ api: "game", name: "assertionGroups" });
