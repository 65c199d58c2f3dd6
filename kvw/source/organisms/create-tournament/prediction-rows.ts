import type { CustomGameweek } from "./form";

/** What forecasts of one round are worth: numbers, or what was typed in their place. */
export interface PredictionRow {
	round: number | "";
	presence: number | string;
	result: number | string;
	winner: number | string;
	qualification: number | string;
}

const isGroupStage = ({ matches }: CustomGameweek) =>
	Object.values(matches).some(({ groupStage }) => groupStage);

/**
 * The usual points of a cup: right results and winners count in the group stage, afterwards who gets
 * how far, and in the last round who wins it.
 */
export function predictionRows(
	gameweeks: readonly CustomGameweek[],
): PredictionRow[] {
	const { length } = gameweeks;
	let wasGroupStage = false;
	return gameweeks.map((gameweek, index) => {
		const inGroups = isGroupStage(gameweek);
		const isFinal = index === length - 1;
		const isBronzeFinal = index === length - 2;
		const isFirstPlayOff = wasGroupStage && !inGroups;
		wasGroupStage = inGroups;

		let qualification = index - length + 7;
		if (isFinal) qualification = length - 3;
		if (isFirstPlayOff) qualification = 1;
		if (isBronzeFinal || inGroups) qualification = 0;
		return {
			round: gameweek.gameweek,
			presence: isFirstPlayOff ? 1 : 0,
			result: inGroups ? 1 : 0,
			winner: inGroups ? 1 : isFinal ? 7 : 0,
			qualification: Math.max(0, qualification),
		};
	});
}
