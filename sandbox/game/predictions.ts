/*
 * Takes what people foretell in a prediction tournament, on entering and when they change it
 * later. Both ways send the body through forecastIn, which refuses all of it for one bad part,
 * else builds a forecast with just the fields that each kind needs. keepForecast then writes it
 * down for the team: through a callback on entry, directly on a change.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { ownTeam } from "./editing";
import { enterWithoutLineUp } from "./entering";
import { type Forecast, foretoldScore, keepForecast } from "./forecasts";
import { matchesIn } from "./match-collections";
import type { Tournament } from "./tournaments";

/** One thing that an entry foretells. */
export interface Prediction {
	id: number;
	fantasyTeamId: number;
	tournamentId: number;
	/** How a match ends, a team's place in its group, or a round that it reaches. */
	type: "outcome" | "table" | "qualification";
	realMatchId?: number;
	/** The team meant; null for a draw. */
	realTeamId: number | null;
	/** Home and away; absent for a winner alone. */
	score?: [number, number];
	/**
	 * Goes with "table".
	 */
	rank?: number;
	/**
	 * Goes with "qualification".
	 */
	round?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		predictions: Prediction;
	}
}

/**
 * Exactly two whole numbers from 0 to 99.
 */
const isScore = (value: unknown): value is [number, number] =>
	Array.isArray(value) &&
	value.length === 2 &&
	value.every((goals) => Number.isInteger(goals) && goals >= 0 && goals < 100);

/**
 * The body is merely cast to this, so forecastIn has to check the values itself.
 */
interface Sent {
	predictions?: (Partial<Prediction> & { scores?: unknown })[];
	answers?: { questionId?: number; choiceId?: number }[];
}

/** The forecast that was sent: all of it must be about this tournament. */
function forecastIn(
	world: World,
	{ id, matchCollectionId }: Tournament,
	{ predictions = [], answers = [] }: Sent,
): Forecast {
	const { game } = world;
	const collection = game.matchCollections.need(matchCollectionId);
	const all = matchesIn(world, collection);
	const matches = new Map(all.map((match) => [match.id, match]));
	// Every team that plays in one of the tournament's matches; others can't be foretold.
	const teams = new Set(all.flatMap((match) => match.realTeamIds));
	const invalid = () => refuse("prediction.invalid");
	if (!Array.isArray(predictions) || !Array.isArray(answers)) invalid();
	// One outcome of each match, one answer to each question.
	const about = [
		...predictions.map((one) =>
			one.type === "outcome"
				? `match ${one.realMatchId}`
				: `${one.type} ${one.realTeamId} ${one.round}`,
		),
		...answers.map((one) => `question ${one.questionId}`),
	];
	// Equal keys fall together in the set: two outcomes for match 12 leave one key for two
	// entries, and the forecast is refused.
	if (new Set(about).size < about.length) invalid();
	return {
		predictions: predictions.map((sent) => {
			const { type, realMatchId, realTeamId, scores, rank, round } = sent;
			const match = matches.get(realMatchId ?? 0);
			// Scores go first: with them no team need be sent, while every case below needs one.
			// So a draw can't be sent as a winner alone.
			if (type === "outcome" && match && scores)
				return isScore(scores) ? foretoldScore(match, scores) : invalid();
			if (!realTeamId || !teams.has(realTeamId)) return invalid();
			if (type === "outcome" && match)
				return { type, realMatchId: match.id, realTeamId };
			if (type === "table" && Number.isInteger(rank))
				return { type, realTeamId, rank };
			// The round has to be one of the collection's gameweeks; a missing one is looked up as
			// 0.
			if (type === "qualification" && collection.gameweeks.includes(round ?? 0))
				return { type, realTeamId, round };
			return invalid();
		}),
		answers: answers.map(({ questionId, choiceId }) => {
			const choice = game.choices.get(choiceId);
			// Found through the choice, not the sent id: the two must agree, so a choice of
			// another question is refused, as is a question of another tournament.
			const question = game.questions.get(choice?.questionId);
			if (!choice || question?.id !== questionId) return invalid();
			if (question?.tournamentId !== id) return invalid();
			return { questionId: choice.questionId, choiceId: choice.id };
		}),
	};
}

function enter(call: Call): object {
	const { world, body } = call;
	const { tournaments } = world.game;
	const tournament = tournaments.need(Number(body.tournamentId));
	if (tournament.type !== "prediction") refuse("prediction.invalid");
	// Checked before entering, so a bad forecast is refused before enterWithoutLineUp runs.
	const forecast = forecastIn(world, tournament, body as Sent);
	const fantasyTeam = enterWithoutLineUp(call, tournament, {
		keep: (team) => keepForecast(world, team, forecast),
	});
	return { fantasyTeam };
}

/** Until the first match begins, everything can be foretold anew. */
function edit(call: Call): object {
	const { world, body } = call;
	const { tournaments, matchCollections } = world.game;
	const fantasyTeam = ownTeam(call, call.id);
	const tournament = tournaments.need(fantasyTeam.tournamentId);
	const { status, matchCollectionId } = tournament;
	const { startTime } = matchCollections.need(matchCollectionId);
	// A start at this very moment counts as begun.
	const hasBegun = Date.parse(startTime) <= world.clock.now();
	if (status !== "waiting" || hasBegun) refuse("tournament.closed");
	const forecast = forecastIn(world, tournament, body as Sent);
	keepForecast(world, fantasyTeam, forecast);
	return { fantasyTeam };
}

export default resource({
	api: "game",
	name: "predictions",
	calls: { POST: enter, "PATCH :id": edit },
});
