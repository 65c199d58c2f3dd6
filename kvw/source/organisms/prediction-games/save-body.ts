/*
 * Turns the state of a forecast into the flat items and answers that are sent. Scores, places,
 * presences and winners are gathered in this order, each from its own source, and whatever is
 * still undecided yields no item. `restore.ts` reads the same kinds back.
 */
import type { Question } from "../../models/question";
import type { ForecastAnswer, ForecastItem } from "./forecast";
import type { ForecastMatch } from "./matches";
import { type Bracket, LOSERS, type Stage } from "./play-off";
import { type Qualifier, qualified } from "./qualification";

/**
 * Compared with null, because 0 is a score: 0:0 is sent, a match with one side open is not.
 */
const scores = (matches: readonly ForecastMatch[]): ForecastItem[] =>
	matches.flatMap(({ originalId: realMatchId, score: [home, away] }) =>
		home === null || away === null
			? []
			: [{ type: "outcome", realMatchId, scores: [home, away] }],
	);

/**
 * Sends the place in the group, not the one among all teams.
 */
const places = (rows: readonly Qualifier[]): ForecastItem[] =>
	qualified(rows).map(({ rank, team }) => ({
		type: "table",
		realTeamId: team.id,
		rank,
	}));

/** Who plays in each stage. The match of the losers counts for nobody. */
const presences = (stages: readonly Stage[], bracket: Bracket) =>
	stages
		.filter(({ code }) => code !== LOSERS)
		.flatMap(({ code, round }) =>
			(bracket[code] ?? []).map(
				({ team }): ForecastItem => ({
					type: "qualification",
					realTeamId: team.id,
					round,
				}),
			),
		);

/**
 * Winners of earlier stages need no item, since they show up as present in the next one. These two
 * matches lead nowhere, so each names its match and the first team marked in it.
 */
const winners = (stages: readonly Stage[], bracket: Bracket) =>
	["F", LOSERS].flatMap((code): ForecastItem[] => {
		const stage = stages.find((one) => one.code === code);
		const [winner] = qualified(bracket[code] ?? []);
		if (!stage || !winner) return [];
		const realTeamId = winner.team.id;
		return [{ type: "outcome", realMatchId: stage.match, realTeamId }];
	});

/** All that is forecast of the matches, in the order in which it is sent. */
export const itemsOf = (
	matches: readonly ForecastMatch[],
	qualification: readonly Qualifier[],
	stages: readonly Stage[],
	bracket: Bracket,
): ForecastItem[] => [
	...scores(matches),
	...places(qualification),
	...presences(stages, bracket),
	...winners(stages, bracket),
];

/**
 * An answer is the id of a choice; a question without one is left out.
 */
export const answersTo = (questions: readonly Question[]): ForecastAnswer[] =>
	questions.flatMap(({ answer, id }) =>
		answer ? [{ choiceId: answer, questionId: id }] : [],
	);
