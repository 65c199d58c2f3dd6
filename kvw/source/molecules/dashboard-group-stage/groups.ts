import type { CupResults } from "../../models/cup-results";
import type { Prediction } from "../../models/prediction";
import type { PredictionRule } from "../../models/prediction-rule";
import type { RealMatch } from "../../models/real-match";
import { type Standing, standings } from "../../services/forecasts/standings";

/** A team in the table that an entry foretells. */
export interface Place extends Standing {
	/** From 1. */
	rank: number;
	/** The place that was sent with the entry: only those that go on have one, and can earn points. */
	sentRank?: number | undefined;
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

export const hasRightPlace = ({ realRank, sentRank }: Place): boolean =>
	realRank !== undefined && realRank === sentRank;

const startOf = ({ startTime }: RealMatch) => startTime?.valueOf() ?? 0;

function groupOf(
	name: string,
	predictions: readonly Prediction[],
	forecast: Forecast,
): Group {
	const { cupResults = [], predictionRules } = forecast;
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
	const sent = new Map(
		forecast.predictions
			.filter(({ type }) => type === "table")
			.map((one) => [one.realTeamId, one.rank ?? undefined]),
	);
	const table = standings(results).map((standing, index) => ({
		...standing,
		rank: index + 1,
		sentRank: sent.get(standing.team.id),
		realRank: lastPending ? undefined : real.get(standing.team.id),
	}));
	const right = table.filter(hasRightPlace);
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
