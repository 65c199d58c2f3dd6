import { resource } from "../frame/part";

/** Free transfers in one round of a range: after the first, up to the second. */
export interface Wildcard {
	id: number;
	tournamentId: number;
	fromGameweek: number;
	toGameweek: number;
}

declare module "../frame/records" {
	interface GameRecords {
		wildcards: Wildcard;
	}
}

export default resource({ api: "game", name: "wildcards" });
