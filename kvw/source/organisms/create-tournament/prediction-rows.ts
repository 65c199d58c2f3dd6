import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";

/** What forecasts of one round are worth: numbers, or what was typed in their place. */
export interface PredictionRow {
	round: number | "";
	presence: number | string;
	result: number | string;
	winner: number | string;
	qualification: number | string;
}

export const points = [
	"presence",
	"result",
	"winner",
	"qualification",
] as const;

/** Nobody loses points with a forecast. */
export const hasWrongPoints = (row: PredictionRow): boolean =>
	points.some((name) => Number(row[name]) < 0);

const isGroupStage = ({ matches }: MatchGroup) =>
	Object.values(matches).some(({ groupStage }) => groupStage);

/**
 * The usual points of a cup: right results and winners count in the group stage, afterwards who gets
 * how far, and in the last round who wins it.
 */
export function predictionRows(
	gameweeks: readonly MatchGroup[],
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

/**
 * The points of the tournament that is being made. What is typed into them stays while its gameweeks are
 * as many as before; the matches in them may change.
 */
export class PredictionRows {
	#rows: PredictionRow[] = [];
	#tournament: object | undefined;

	of(
		tournament: object | undefined,
		gameweeks: readonly MatchGroup[],
	): PredictionRow[] {
		const isKnown =
			tournament === this.#tournament &&
			gameweeks.length === this.#rows.length &&
			this.#rows.every(({ round }) => round !== "");
		if (!isKnown) this.#rows = predictionRows(gameweeks);
		this.#tournament = tournament;
		for (const [place, row] of this.#rows.entries())
			row.round = gameweeks[place]?.gameweek ?? "";
		return this.#rows;
	}
}
