import type { Answer } from "../../models/answer";
import type { Prediction } from "../../models/prediction";
import { isScore } from "./matches";

/** One thing that is forecast, as it is sent. */
export type ForecastItem =
	| { type: "outcome"; realMatchId: number; scores: readonly [number, number] }
	/** Who wins the final, or the match for the third place. */
	| { type: "outcome"; realMatchId: number; realTeamId: number }
	/** A place in a group. */
	| { type: "table"; realTeamId: number; rank: number }
	/** A team that plays in the stage of this round. */
	| { type: "qualification"; realTeamId: number; round: number };

export interface ForecastAnswer {
	choiceId: number;
	questionId: number;
}

/** What people have forecast, wherever it comes from. */
export interface Forecast {
	answers: readonly ForecastAnswer[];
	predictions: readonly ForecastItem[];
}

/** A forecast as the server takes it; with the id of an entry it replaces that entry's. */
export interface SaveBody {
	tournamentId: number;
	answers: readonly ForecastAnswer[];
	predictions?: readonly ForecastItem[];
	id?: number;
}

// --- in an address --------------------------------------------------------------------------

/** A forecast as a link holds it. The order of the fields is part of the form. */
export interface TokenData {
	/** The entry that is being changed. */
	t: number | null;
	/** The tournament. */
	r: number;
	p: object;
	a: readonly { c: number; q: number }[];
}

export function serializeData({
	answers,
	predictions,
	tournamentId,
}: SaveBody): TokenData {
	const lists = { o: [] as object[], t: [] as object[], q: [] as object[] };
	for (const item of predictions ?? []) {
		if (item.type === "table")
			lists.t.push({ t: item.realTeamId, r: item.rank });
		else if (item.type === "qualification")
			lists.q.push({ t: item.realTeamId, r: item.round });
		else if ("scores" in item)
			lists.o.push({ m: item.realMatchId, s: item.scores });
		else lists.o.push({ m: item.realMatchId, t: item.realTeamId });
	}
	return {
		t: null,
		r: tournamentId,
		p: predictions?.length ? lists : {},
		a: answers.map(({ choiceId: c, questionId: q }) => ({ c, q })),
	};
}

type Entry = Readonly<Record<string, unknown>>;

/** The objects of a list. People can write anything into a link. */
const entriesOf = (list: unknown): Entry[] =>
	Array.isArray(list)
		? list.filter((entry) => typeof entry === "object" && entry !== null)
		: [];

const isId = (value: unknown): value is number =>
	Number.isInteger(value) && Number(value) > 0;

function outcome({ m, s, t }: Entry): ForecastItem[] {
	if (!isId(m)) return [];
	if (isScore(s)) return [{ type: "outcome", realMatchId: m, scores: s }];
	return s === undefined && isId(t)
		? [{ type: "outcome", realMatchId: m, realTeamId: t }]
		: [];
}

/** The forecast in a link; nothing for a link that holds none. What has a wrong form is left out. */
export function deSerializeData({
	a,
	p,
	r,
}: Readonly<Record<string, unknown>>): Forecast | undefined {
	if (!r || !p || !a) return undefined;
	const lists = p as Entry;
	return {
		predictions: [
			...entriesOf(lists.o).flatMap(outcome),
			...entriesOf(lists.t).flatMap(({ r: rank, t }): ForecastItem[] =>
				isId(t) && isId(rank) ? [{ type: "table", realTeamId: t, rank }] : [],
			),
			...entriesOf(lists.q).flatMap(({ r: round, t }): ForecastItem[] =>
				isId(t) && isId(round)
					? [{ type: "qualification", realTeamId: t, round }]
					: [],
			),
		],
		answers: entriesOf(a).flatMap(({ c, q }) =>
			isId(c) && isId(q) ? [{ choiceId: c, questionId: q }] : [],
		),
	};
}

// --- as it is stored ------------------------------------------------------------------------

function savedItem(prediction: Prediction): ForecastItem[] {
	const { rank, realMatchId, realTeamId, round, score, type } = prediction;
	if (type === "outcome" && realMatchId) {
		// The server adds the winner to a score.
		if (isScore(score)) return [{ type, realMatchId, scores: score }];
		return realTeamId ? [{ type, realMatchId, realTeamId }] : [];
	}
	if (!realTeamId) return [];
	if (type === "table") return rank ? [{ type, realTeamId, rank }] : [];
	return type === "qualification" && round ? [{ type, realTeamId, round }] : [];
}

/** The forecast that an entry was saved with. */
export const savedForecast = ({
	answers,
	predictions,
}: {
	answers: readonly Answer[];
	predictions: readonly Prediction[];
}): Forecast => ({
	predictions: predictions.flatMap(savedItem),
	answers: answers.map(({ choiceId, questionId }) => ({
		choiceId,
		questionId,
	})),
});

/** Whether two forecasts say the same, in whatever order. */
export function isSameForecast(a: Partial<Forecast>, b: Partial<Forecast>) {
	const [one, other] = [a, b].map(({ answers = [], predictions = [] }) =>
		[...answers, ...predictions]
			.map((item) => JSON.stringify(Object.entries(item).sort()))
			.sort()
			.join(),
	);
	return one === other;
}
