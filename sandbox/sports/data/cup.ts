/*
 * Plans a cup whose later matches depend on results without settling them beforehand. The group
 * matches come from `league`; each later tie holds functions that give its clubs, not the clubs
 * themselves. Asking a tie for its teams, script or winner therefore runs back through the ties
 * before it to the group tables. `once` keeps each table and each tie's outcome after the first
 * asking. The stages must be built in playing order, as each takes its clubs and its `knownFrom`
 * from those before it.
 */
import { HOUR } from "../../frame/clock";
import { Random } from "../../frame/random";
import type { Duel } from "../play/duel";
import type { Club, Occasion } from "../play/selection";
import { type Calendar, type Fixture, league, once } from "./fixtures";

type Pair = readonly [Club, Club];
type Play = (
	clubs: Pair,
	occasion: Occasion,
	random: Random,
	options?: { decides: boolean },
) => Duel;

/** A match that one team must win. */
interface Tie {
	fixture: Fixture;
	winner: () => Club;
	loser: () => Club;
}

/**
 * A letter's place picks its clubs: C, at 2, takes the clubs from 8 to 11 and the slots 6 and 32
 * hours after each opening.
 */
const GROUPS = ["A", "B", "C", "D"];

/**
 * Four groups of four in three rounds; the first two of each go on to the quarter-finals,
 * the semi-finals, the match for the third place and the final.
 */
export const cup =
	(play: Play): Calendar =>
	(setting) => {
		const { season, opening } = setting;
		const fixtures: Fixture[] = [];
		const groups = GROUPS.map((groupStage, group) => {
			const clubs = setting.clubs.slice(group * 4, group * 4 + 4);
			const matches = league(play, [group * 3, group * 3 + 26], {
				details: { groupStage },
			})({ ...setting, clubs, rounds: 3 });
			fixtures.push(...matches);
			return once(() =>
				standing(
					clubs,
					matches.map(({ teamIds, script }) => {
						const duel = script();
						return { teamIds, score: duel.at(duel.length).score };
					}),
				),
			);
		});
		// Groups count from 0 and places from 1, so `placed(1, 2)` is the second of group B. The
		// inner function puts off the group's matches until somebody asks.
		const placed = (group: number, place: number) => () =>
			groups[group]?.()[place - 1] as Club;

		const stage = (
			playOffStage: string,
			round: number,
			knownFrom: number,
			...pairs: [() => Club, () => Club][]
		): Tie[] =>
			pairs.map(([home, away], match) => {
				// The name seeds the match with its place in the stage, not with its clubs, so
				// that each call of `duel` plays it alike.
				const name = `match ${season} ${round} ${match}`;
				const duel = () =>
					play([home(), away()], { season, round }, new Random(name), {
						decides: true,
					});
				const homeWins = once(() => won(duel()) === home().id);
				const fixture: Fixture = {
					round,
					start: opening(round) + match * 4 * HOUR,
					knownFrom,
					// A getter, since a plain field would play the earlier matches while the
					// calendar is still being made.
					get teamIds() {
						return [home().id, away().id];
					},
					details: { playOffStage },
					script: duel,
				};
				fixtures.push(fixture);
				return {
					fixture,
					winner: () => (homeWins() ? home() : away()),
					loser: () => (homeWins() ? away() : home()),
				};
			});

		const [q1, q2, q3, q4] = stage(
			"QF",
			4,
			over(fixtures),
			[placed(0, 1), placed(1, 2)],
			[placed(2, 1), placed(3, 2)],
			[placed(1, 1), placed(0, 2)],
			[placed(3, 1), placed(2, 2)],
		) as [Tie, Tie, Tie, Tie];
		const [s1, s2] = stage(
			"SF",
			5,
			over(fixtures),
			[q1.winner, q2.winner],
			[q3.winner, q4.winner],
		) as [Tie, Tie];
		// Taken before the match for the third place is added, so that the final does not wait for
		// that one too.
		const decided = over(fixtures);
		stage("LF", 6, decided, [s1.loser, s2.loser]);
		stage("F", 7, decided, [s1.winner, s2.winner]);
		return fixtures;
	};

/** When all these matches are over for certain. */
const over = (fixtures: readonly Fixture[]): number =>
	Math.max(...fixtures.map(({ start }) => start)) + 3 * HOUR;

/**
 * A level score leaves the decision to `winningTeamId`, which may be undefined.
 */
function won(duel: Duel): number | undefined {
	const { score = [0, 0], winningTeamId } = duel.at(duel.length);
	if (score[0] === score[1]) return winningTeamId;
	return duel.sides[score[0] > score[1] ? 0 : 1].teamId;
}

interface Result {
	teamIds: readonly number[];
	score?: readonly [number, number];
}

/** The final order of a group: points, then the difference of goals, then goals. */
export function standing<T extends { id: number }>(
	clubs: readonly T[],
	results: readonly Result[],
): T[] {
	const worth = new Map(clubs.map(({ id }) => [id, 0]));
	for (const { teamIds, score = [0, 0] } of results) {
		for (const [side, id] of teamIds.entries()) {
			const [own = 0, other = 0] = side ? [score[1], score[0]] : score;
			const points = own > other ? 3 : own === other ? 1 : 0;
			// A win by 2:1 gives 30000 + 100 + 2 = 30102, and the loser gets -100 + 1 = -99. The
			// three parts stay apart as long as goals and their differences are well below 100.
			const gained = points * 10000 + (own - other) * 100 + own;
			worth.set(id, (worth.get(id) ?? 0) + gained);
		}
	}
	// Sorts a copy, and clubs with equal worth keep the order in which they came.
	return [...clubs].sort(
		(a, b) => (worth.get(b.id) ?? 0) - (worth.get(a.id) ?? 0),
	);
}
