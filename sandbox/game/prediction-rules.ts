import { resource } from "../frame/part";

/** What a right forecast earns in a round of a prediction tournament. */
export interface PredictionRule {
	id: number;
	tournamentId: number;
	round: number;
	/** For each right side of a score. */
	result: number;
	winner: number;
	/** For each team rightly sent to that round. */
	qualification: number;
	/** For each right place in a group. */
	presence: number;
}

declare module "../frame/records" {
	interface GameRecords {
		predictionRules: PredictionRule;
	}
}

export default resource({ api: "game", name: "predictionRules" });
