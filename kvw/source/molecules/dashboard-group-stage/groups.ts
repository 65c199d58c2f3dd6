import type { CupResults } from "../../models/cup-results";
import type { Prediction } from "../../models/prediction";
import type { PredictionRule } from "../../models/prediction-rule";
import type { RealMatch } from "../../models/real-match";
import { type Standing, standings } from "../../services/forecasts/standings";

/** A team in the table that an entry foretells. */
export interface Place extends Standing {
	/** From 1. */
	rank: number;
	/** Its real place, once the group is over. */
	realRank?: number | undefined;
}

export interface Group {
	name: string;
	/** The foretold scores. */
	predictions: readonly Prediction[];
	table: readonly Place[];
	/** The match that the real table waits for. */
	lastPending?: RealMatch | undefined;
	/** What the right places earn. */
	points: number;
}

interface Forecast {
	predictions: readonly Prediction[];
	predictionRules?: readonly PredictionRule[] | undefined;
	cupResults?: readonly CupResults[] | undefined;
}

/** What a right place earns; where nothing, the tournament has no tables. */
export const placeWorth = (rules: readonly PredictionRule[] = []): number =>
	rules.find(({ presence }) => presence)?.presence ?? 0;

const startOf = ({ startTime }: RealMatch) => startTime?.valueOf() ?? 0;

function groupOf(
	name: string,
	predictions: readonly Prediction[],
	{ cupResults = [], predictionRules }: Forecast,
): Group {
	const matches = predictions.flatMap(({ realMatch }) => realMatch ?? []);
	const lastPending = matches
		.filter(({ isStarted }) => !isStarted)
		.sort((a, b) => startOf(b) - startOf(a))[0];
	const results = predictions.map(({ realMatch, score }) => ({
		homeTeam: realMatch?.homeTeam,
		awayTeam: realMatch?.awayTeam,
		score,
	}));
	const real = new Map(cupResults.map((one) => [one.realTeamId, one.rank]));
	const table = standings(results).map((standing, index) => ({
		...standing,
		rank: index + 1,
		realRank: lastPending ? undefined : real.get(standing.team.id),
	}));
	const right = table.filter(({ rank, realRank }) => rank === realRank);
	return {
		name,
		predictions,
		table,
		lastPending,
		points: right.length * placeWorth(predictionRules),
	};
}

/** The groups of an entry's forecast by name, each with the table that its scores make up. */
export function groupsOf(forecast: Forecast): Group[] {
	const groups = new Map<string, Prediction[]>();
	for (const prediction of forecast.predictions) {
		const name = prediction.realMatch?.groupStage;
		if (!name || !prediction.score) continue;
		groups.set(name, [...(groups.get(name) ?? []), prediction]);
	}
	return [...groups]
		.sort(([a], [b]) => (a < b ? -1 : 1))
		.map(([name, predictions]) => groupOf(name, predictions, forecast));
}
