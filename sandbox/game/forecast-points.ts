/*
 * Counts the points of entries in prediction and pick'em tournaments. The work is split in two:
 * `counterFor` first settles assertions and, for predictions, gathers matches, rules and tables
 * for the whole tournament, then returns a function that is called with a team and goes through
 * that team's own rows. Team records aren't written here. Table ranks and play-off teams are
 * copied when the counter is made, so a counter kept over a change of results would count with old
 * ones.
 */
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { FantasyTeam } from "./fantasy-teams";
import { matchesIn } from "./match-collections";
import { settle, winnerOf } from "./outcomes";
import { outcomesOf } from "./pickem-collections";
import type { PredictionRule } from "./prediction-rules";
import type { Prediction } from "./predictions";
import type { Tournament } from "./tournaments";

/** An entry's points so far. */
interface Points {
	score: number;
	/** Those of each part, in a prediction tournament. */
	extra?: Pick<FantasyTeam["extra"], "group" | "playoff" | "question">;
}

type Count = (team: FantasyTeam) => Points;

/** What the rows, the matches and the tables of a tournament bring its entries, matches that are on included. */
export const counterFor = (world: World, tournament: Tournament): Count =>
	tournament.type === "pickem"
		? rightRows(world, tournament)
		: rightForecasts(world, tournament);

function rightRows(world: World, { id }: Tournament): Count {
	const { game } = world;
	// Must come before the count, which reads the statuses of the assertions that are settled
	// here.
	for (const row of game.pickemCollections.where("tournamentId", id))
		settle(world, outcomesOf(world, row));
	return (team) => {
		// A row counts once however many of its picks are right: two right in row 7 and one in row
		// 8 make a score of 2.
		const right = game.pickemChoices
			.where("fantasyTeamId", team.id)
			.filter(
				({ assertionId }) => game.assertions.need(assertionId).status === "won",
			);
		// Of three players two may share the most points.
		return { score: new Set(right.map((one) => one.pickemCollectionId)).size };
	};
}

interface Played {
	match: Row<"game", "realMatches">;
	rule?: PredictionRule;
}

/** What the outcome of a match brings: its goals and its winner, which for the last ones is all one foretells. */
function outcomePoints(
	{ match, rule }: Played,
	{ score, realTeamId }: Prediction,
): number {
	if (!rule || match.status === "pending") return 0;
	// A draw is foretold with null for the team, so a missing winner is made null too.
	const isWinner = (winnerOf(match) ?? null) === realTeamId;
	// Goals count by side. With 1 for `result` and 3 for `winner`, a foretold 2:1 that ends 2:0
	// brings 1 + 3 = 4.
	const sides = [0, 1].filter(
		(side) => score && score[side] === match.score?.[side],
	);
	return sides.length * rule.result + (isWinner ? rule.winner : 0);
}

function rightForecasts(world: World, tournament: Tournament): Count {
	const { game } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const rules = game.predictionRules.where("tournamentId", tournament.id);
	const perPlace = rules.find((rule) => rule.presence)?.presence ?? 0;
	const played = new Map<number, Played>();
	/** The teams of each play-off round. */
	const reached = new Map<number, Set<number>>();
	for (const round of collection.gameweeks) {
		const rule = rules.find((one) => one.round === round);
		const matches = matchesIn(world, collection, round);
		for (const match of matches) played.set(match.id, { match, rule });
		// Matches outside the play-offs don't show that a team got through, so their teams are
		// left out.
		const last = matches.filter(({ details }) => details.playOffStage);
		reached.set(round, new Set(last.flatMap((match) => match.realTeamIds)));
	}
	const results = collection.seasonIds.flatMap((id) => [
		...game.cupResults.where("seasonId", id),
	]);
	const places = new Map(results.map((one) => [one.realTeamId, one.rank]));
	for (const { id } of game.questions.where("tournamentId", tournament.id)) {
		const choices = game.choices.where("questionId", id);
		settle(
			world,
			choices.map((choice) => game.assertions.need(choice.assertionId)),
		);
	}

	return ({ id }) => {
		let [group, playoff, question] = [0, 0, 0];
		for (const one of game.predictions.where("fantasyTeamId", id)) {
			const { type, realTeamId, rank, round = 0 } = one;
			const team = realTeamId ?? 0;
			const outcome = played.get(one.realMatchId ?? 0);
			if (outcome) {
				const points = outcomePoints(outcome, one);
				// Not the stage but the forecast decides the part: with a score it is group, with
				// a winner alone playoff.
				if (one.score) group += points;
				else playoff += points;
			} else if (type === "table") {
				if (places.get(team) === rank) group += perPlace;
			} else if (reached.get(round)?.has(team)) {
				// Being among the round's play-off teams is enough; how the match goes doesn't
				// matter here.
				const rule = rules.find((other) => other.round === round);
				playoff += rule?.qualification ?? 0;
			}
		}
		for (const { choiceId, questionId } of game.answers.where(
			"fantasyTeamId",
			id,
		)) {
			const { assertionId } = game.choices.need(choiceId);
			if (game.assertions.need(assertionId).status === "won")
				question += game.questions.need(questionId).points;
		}
		return {
			score: group + playoff + question,
			extra: { group, playoff, question },
		};
	};
}
