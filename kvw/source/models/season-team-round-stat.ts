import { Base, model } from "../lib/model";

/** Known to the game API; no screen reads it. */
@model()
export class SeasonTeamRoundStat extends Base {}

declare global {
	interface GameRecords {
		SeasonTeamRoundStat: SeasonTeamRoundStat;
	}
}
