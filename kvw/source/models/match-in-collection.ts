import { Base, belongsTo, model } from "../lib/model";
import type { MatchCollection } from "./match-collection";
import type { RealMatch } from "./real-match";

/** Puts a real match into a round of a match collection. */
@model()
@belongsTo("matchCollection")
@belongsTo("realMatch")
export class MatchInCollection extends Base {
	declare matchCollection: MatchCollection | undefined;
	declare realMatch: RealMatch | undefined;

	declare matchCollectionId: number;
	declare realMatchId: number;
	/** The collection's round; without one the match's own counts. */
	declare gameweek: number | null | undefined;

	/** The round in which the match counts; none for a match that is kept out of all rounds. */
	get round(): number | undefined {
		const own = this.realMatch?.gameweek;
		if (own && own < 0) return undefined;
		return this.gameweek || own;
	}
}

declare global {
	interface GameRecords {
		MatchInCollection: MatchInCollection;
	}
}
