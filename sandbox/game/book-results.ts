import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import type { Assertion } from "./assertions";
import type { Book } from "./books";
import { factorOf, sportOf } from "./game-types";
import { matchesFor, winnerOf } from "./outcomes";

type Match = Row<"game", "realMatches">;

/** How the players' figures call what books are about. */
const FIGURES: Partial<Record<AssertionGroup["event"], string>> = {
	goals: "goal",
	assists: "assist",
	penalty: "penalty_caused",
};

/** How often something has happened: to the player, else to his team, else in all. */
function figure(
	{ game }: World,
	event: AssertionGroup["event"],
	{ realPlayerId, realTeamId }: Assertion,
	matches: readonly Match[],
): number {
	let sum = 0;
	for (const { id, score, realTeamIds } of matches) {
		if (event === "goals" && !realPlayerId && score) {
			for (const [side, goals] of score.entries())
				if (!realTeamId || realTeamIds[side] === realTeamId) sum += goals;
			continue;
		}
		for (const one of game.realPlayerMatchStats.where("realMatchId", id)) {
			const { totalPoints, stats } = one;
			if (realPlayerId && one.realPlayerId !== realPlayerId) continue;
			if (realTeamId && one.realTeamId !== realTeamId) continue;
			sum +=
				event === "points"
					? totalPoints
					: Number(stats[FIGURES[event] ?? event] ?? 0);
		}
	}
	return sum;
}

function factorIn({ game }: World, match?: Match): number {
	if (!match) return 1;
	const { leagueId } = game.seasons.need(match.seasonId);
	return factorOf(sportOf(game.leagues.need(leagueId).gameType));
}

/**
 * Says which outcomes of a book have come about, once its matches are over. Without a word for them the
 * stakes go back: after a tie on which nobody could bet, and when nothing was played.
 */
export function decide(world: World, { id }: Book): void {
	const { game } = world;
	const outcomes = game.odds
		.where("bookId", id)
		.map(({ assertionId }) => game.assertions.need(assertionId));
	const [first] = outcomes;
	if (!first) return;
	const { game: kind, event } = game.assertionGroups.need(
		first.assertionGroupId,
	);
	const matchesOf = (one: Assertion) =>
		matchesFor(world, one).filter(({ status }) => status !== "cancelled");
	if (!outcomes.some((one) => matchesOf(one).length)) return;

	const results = new Map(
		outcomes.map((one) => [one, figure(world, event, one, matchesOf(one))]),
	);
	const resultOf = (one: Assertion) => results.get(one) ?? 0;
	// Points are stored as whole numbers, like the lines on them, but read as they are.
	const unit = event === "points" ? factorIn(world, matchesOf(first)[0]) : 1;
	const say = (isRight: (one: Assertion) => boolean) => {
		for (const one of outcomes)
			game.assertions.patch(one, {
				status: isRight(one) ? "won" : "lost",
				...(!one.draw && { result: resultOf(one) / unit }),
			});
	};

	if (kind === "pivot" || kind === "range" || kind === "total") {
		say((one) => resultOf(one) >= (one.value ?? 0) === Boolean(one.over));
		return;
	}
	const [match] = matchesOf(first);
	const winner = match && winnerOf(match);
	if (kind === "vnil") {
		const isClean = match?.score?.includes(0);
		say((one) => Boolean(isClean) && one.realTeamId === winner);
		return;
	}
	const sides = outcomes.filter(({ draw }) => !draw);
	const most = (those: Assertion[]) => Math.max(...those.map(resultOf));
	if (sides.some(({ value }) => value != null)) {
		// Each side is set against the others with its own handicap.
		const right = sides.filter((one) => {
			const others = sides.filter((other) => other !== one);
			return resultOf(one) + (one.value ?? 0.5) - 0.5 > most(others);
		});
		say((one) => (one.draw ? !right.length : right.includes(one)));
		return;
	}
	const best = sides.some(({ realPlayerId }) => realPlayerId)
		? sides.filter((one) => resultOf(one) === most(sides))
		: sides.filter(({ realTeamId }) => winner && realTeamId === winner);
	const right = best.length === 1 ? best[0] : outcomes.find(({ draw }) => draw);
	if (right) say((one) => one === right);
}
