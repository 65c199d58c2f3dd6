import { shuffle } from "../../lib/shuffle";
import type { RealTeam } from "../../models/real-team";
import { byResults, goalDifference } from "../../services/forecasts/standings";
import type { Group } from "./groups";

/** A team among all of a complete group stage. It is never changed, but replaced. */
export interface Qualifier {
	readonly team: RealTeam;
	readonly group: string;
	/** The place in the group. */
	readonly rank: number;
	/** The place among all teams. */
	readonly totalPos: number;
	/** Whether it goes on to the play-off. */
	readonly qualified: boolean;
	readonly points: number;
	readonly diff: number;
	/** Scored and conceded. */
	readonly goals: number;
	readonly against: number;
}

type GoesOn = (rank: number, totalPos: number) => boolean;

/** Which teams each sport sends to the play-off. */
const rules: Readonly<Record<string, GoesOn>> = {
	football: (rank) => rank <= 2,
	// The best second, besides the winners of three groups.
	hockey: (rank, totalPos) => rank === 1 || (rank === 2 && totalPos === 4),
};

/** All teams in their order, those marked that go on by the sport's rule; none in a sport without one. */
export function sortQualification(
	groups: readonly Group[],
	sport = "football",
): Qualifier[] {
	const goesOn = rules[sport];
	if (!goesOn) return [];
	return groups
		.flatMap(({ name, teamsByRank }) =>
			teamsByRank.map((standing, index) => ({
				group: name,
				rank: index + 1,
				standing,
			})),
		)
		.sort((a, b) => a.rank - b.rank || byResults(a.standing, b.standing))
		.map(({ group, rank, standing }, index) => ({
			team: standing.team,
			group,
			rank,
			totalPos: index + 1,
			qualified: goesOn(rank, index + 1),
			points: standing.points,
			diff: goalDifference(standing),
			goals: standing.winGoals,
			against: standing.lostGoals,
		}));
}

export const qualified = <T extends { qualified: boolean }>(
	rows: readonly T[],
): T[] => rows.filter((row) => row.qualified);

/** The ids of the teams that go on. */
export const marksOf = (rows: readonly Qualifier[]): ReadonlySet<number> =>
	new Set(qualified(rows).map(({ team }) => team.id));

/** Whether the same teams go on. */
export function isSameChoice(
	rows: readonly Qualifier[],
	others: readonly Qualifier[],
): boolean {
	const [one, other] = [marksOf(rows), marksOf(others)];
	return one.size === other.size && [...one].every((id) => other.has(id));
}

/** The order of the teams in their tables, and whom the sport's rule sends on, as a text to compare. */
export const tablesOf = (automatic: readonly Qualifier[]): string =>
	automatic
		.map(({ qualified, rank, team }) => [team.id, rank, qualified].join(" "))
		.sort()
		.join();

/** The rows with exactly these teams marked. */
export const markOnly = (
	rows: readonly Qualifier[],
	teams: ReadonlySet<number>,
): Qualifier[] =>
	rows.map((row) => ({ ...row, qualified: teams.has(row.team.id) }));

/** Marks a team or takes its mark away. There are no more marks than places. */
export function toggle(
	rows: readonly Qualifier[],
	{ team }: Qualifier,
	places: number,
): readonly Qualifier[] {
	const row = rows.find((one) => one.team === team);
	if (!row || (!row.qualified && qualified(rows).length === places))
		return rows;
	return rows.map((one) =>
		one === row ? { ...one, qualified: !one.qualified } : one,
	);
}

/** Gives the places that are left to teams by chance. */
export function fill(
	rows: readonly Qualifier[],
	places: number,
): readonly Qualifier[] {
	const left = Math.max(0, places - qualified(rows).length);
	const others = rows.filter((row) => !row.qualified);
	const chosen = new Set(shuffle(others).slice(0, left));
	return rows.map((row) =>
		chosen.has(row) ? { ...row, qualified: true } : row,
	);
}
