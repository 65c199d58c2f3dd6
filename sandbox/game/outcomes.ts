import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { Assertion } from "./assertions";
import { OVER } from "./form";

type Match = Row<"game", "realMatches">;

/** The team that has won; none after a draw. */
export function winnerOf({ realTeamIds, score, winningTeamId }: Match) {
	const [home = 0, away = 0] = score ?? [];
	return winningTeamId || home === away
		? winningTeamId
		: realTeamIds[home > away ? 0 : 1];
}

/** The matches that decide on something. */
export function matchesFor({ game }: World, about: Assertion): Match[] {
	const { realMatchId, seasonId = 0, round = 0, rounds = [round] } = about;
	if (realMatchId) return [game.realMatches.need(realMatchId)];
	return game.realMatches
		.where("seasonId", seasonId)
		.filter(({ gameweek }) => rounds.includes(gameweek));
}

/** Whether nothing has begun that decides on something: until then people can bet on it. */
export function isAhead(world: World, about: Assertion): boolean {
	const matches = matchesFor(world, about);
	return (
		matches.length > 0 &&
		matches.every(
			({ status, startTime }) =>
				status === "pending" && Date.parse(startTime) > world.clock.now(),
		)
	);
}

const pointsOf = ({ game }: World, player: Assertion, matches: Match[]) =>
	matches
		.flatMap(({ id }) => game.realPlayerMatchStats.where("realMatchId", id))
		.filter(({ realPlayerId }) => realPlayerId === player.realPlayerId)
		.reduce((sum, { totalPoints }) => sum + totalPoints, 0);

/**
 * Says which of the outcomes that people chose between has come about, once all their matches are over:
 * the winner of a match, or the player with the most points. Several best players are a draw where one
 * can choose that, else each of them is right.
 */
export function settle(world: World, outcomes: readonly Assertion[]): void {
	if (outcomes.every(({ status }) => status)) return;
	const matches = outcomes.map((one) => matchesFor(world, one));
	const all = matches.flat();
	if (!all.length || all.some(({ status }) => !OVER.includes(status))) return;

	const decide = (one: Assertion, isRight: boolean, result?: number) =>
		world.game.assertions.patch(one, {
			status: isRight ? "won" : "lost",
			...(result !== undefined && { result }),
		});
	if (!outcomes.some(({ realPlayerId }) => realPlayerId)) {
		const winner = all[0] && winnerOf(all[0]);
		for (const one of outcomes)
			decide(one, (one.realTeamId ?? null) === (winner ?? null));
		return;
	}
	const points = outcomes.map((one, index) =>
		one.draw
			? Number.NEGATIVE_INFINITY
			: pointsOf(world, one, matches[index] ?? []),
	);
	const most = Math.max(...points);
	const best = outcomes.filter((_, index) => points[index] === most);
	const draw = best.length > 1 && outcomes.find((one) => one.draw);
	for (const [index, one] of outcomes.entries()) {
		const isRight = draw ? one === draw : best.includes(one);
		decide(one, isRight, one.draw ? undefined : points[index]);
	}
}
