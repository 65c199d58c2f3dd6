import { resource } from "../frame/part";

/** A team's final place in its group. */
export interface CupResult {
	id: number;
	seasonId: number;
	realTeamId: number;
	rank: number;
}

declare module "../frame/records" {
	interface GameRecords {
		cupResults: CupResult;
	}
}

export default resource({ api: "game", name: "cupResults" });
