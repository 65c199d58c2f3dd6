import { Base, belongsTo, model } from "../lib/model";
import type { Tournament } from "./tournament";

/** What forecasts of one round of a prediction tournament are worth. */
@model()
@belongsTo("tournament")
export class PredictionRule extends Base {
	declare tournament: Tournament | undefined;

	declare round: number;
	/** For each side of a match whose goals are right. */
	declare result: number | null | undefined;
	/** For the right winner. */
	declare winner: number | null | undefined;
	/** For each team that does reach the round. */
	declare qualification: number | null | undefined;
	/** For each right place in a group; the first rule that has one sets it for all. */
	declare presence: number | null | undefined;
}

declare global {
	interface GameRecords {
		PredictionRule: PredictionRule;
	}
}
