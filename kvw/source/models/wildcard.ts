import { belongsTo, endpoint, hasMany, model, Resource } from "../lib/model";
import type { Tournament } from "./tournament";
import type { WildcardActivation } from "./wildcard-activation";

/** Free transfers in one round of a range. */
@model()
@endpoint("wildcards")
@belongsTo("tournament")
@hasMany("wildcardActivations")
export class Wildcard extends Resource {
	declare tournament: Tournament | undefined;
	declare wildcardActivations: WildcardActivation[];

	declare tournamentId: number;
	declare fromGameweek: number;
	declare toGameweek: number;

	/** The first round of the range is left out: the wildcard comes between two rounds. */
	availableFor(round: number): boolean {
		return this.fromGameweek < round && round <= this.toGameweek;
	}
}

declare global {
	interface GameRecords {
		Wildcard: Wildcard;
	}
}
