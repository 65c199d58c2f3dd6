import { Base, belongsTo, model } from "../lib/model";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";

/** A team's final place in its group of a cup. */
@model("CupResult", "cupResults")
@belongsTo("realTeam")
@belongsTo("season")
export class CupResults extends Base {
	declare realTeam: RealTeam | undefined;
	declare season: Season | undefined;

	declare realTeamId: number;
	declare seasonId: number;
	declare rank: number;
}

declare global {
	interface GameRecords {
		CupResult: CupResults;
	}
}
