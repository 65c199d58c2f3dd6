/*
 * Puts a stored forecast back into a builder: the answers, then the scores of the groups, then the
 * play-off. Each part looks its items up by id among what the builder already holds, so an id that
 * fits nothing there is passed over. The play-off comes last, because it marks rows that must
 * already stand in `builder.qualification` and builds the bracket from these marks.
 */
import type { Forecast, ForecastItem } from "./forecast";
import type { ForecastBuilder } from "./forecast-builder";
import { FILLED, forecast as setScore } from "./matches";
import { LOSERS } from "./play-off";
import { markOnly } from "./qualification";

type Item<Type extends ForecastItem["type"]> = Extract<
	ForecastItem,
	{ type: Type }
>;

const ofType = <Type extends ForecastItem["type"]>(
	{ predictions }: Forecast,
	type: Type,
) => predictions.filter((item): item is Item<Type> => item.type === type);

function restoreAnswers(builder: ForecastBuilder, { answers }: Forecast): void {
	for (const { choiceId, questionId } of answers) {
		const question = builder.questions.find(({ id }) => id === questionId);
		// A link may name anything.
		if (question?.choices.some(({ id }) => id === choiceId))
			question.answer = choiceId;
	}
}

function restoreScores(builder: ForecastBuilder, forecast: Forecast): void {
	// Outcomes come in two kinds, with scores or with a winning team, and the second kind is
	// dropped here. Of two scores for one match the later counts.
	const scores = new Map(
		ofType(forecast, "outcome").flatMap((item) =>
			"scores" in item ? [[item.realMatchId, item.scores]] : [],
		),
	);
	for (const match of builder.groupStage) {
		const score = scores.get(match.originalId);
		if (score) setScore(match, score, FILLED);
	}
	builder.buildGroupStage();
}

const teamsOf = (items: readonly { realTeamId: number }[]) =>
	new Set(items.map(({ realTeamId }) => realTeamId));

function restorePlayOff(builder: ForecastBuilder, forecast: Forecast): void {
	if (!builder.stages.length) return;
	const places = ofType(forecast, "table");
	const presences = ofType(forecast, "qualification");
	// Of a link that names no teams, those go on whom the tables send.
	if (!places.length && !presences.length) return;
	const winners = ofType(forecast, "outcome").filter(
		(item) => "realTeamId" in item,
	);
	const playingIn = (round: number | undefined) =>
		teamsOf(presences.filter((item) => item.round === round));
	const mark = (teams: ReadonlySet<number>) => {
		builder.qualification = markOnly(builder.qualification, teams);
	};

	builder.playoffPredictions = {};
	// The lowest round names the teams that enter the bracket: of rounds 4, 5 and 6, those of 4.
	// Without presences the minimum is Infinity, which marks nobody.
	mark(playingIn(Math.min(...presences.map(({ round }) => round))));
	// Whoever wins a stage is found among the teams of the next round. The final and the match of
	// the losers lead to none, so their winners come from the outcomes.
	builder.buildPlayoffs((entries, { code }, next) => {
		const isLast = code === "F" || code === LOSERS;
		const picked = isLast ? teamsOf(winners) : playingIn(next?.round);
		return entries.map(({ team }) => ({
			team,
			qualified: picked.has(team.id),
		}));
	});
	// While somebody exchanges a team, the bracket still shows those before.
	if (!places.length) return;
	mark(teamsOf(places));
	builder.buildPlayoffs();
}

/** Takes over a forecast that came with a link or was saved, as far as it fits the tournament. */
export function restore(builder: ForecastBuilder, forecast: Forecast): void {
	restoreAnswers(builder, forecast);
	restoreScores(builder, forecast);
	restorePlayOff(builder, forecast);
}
