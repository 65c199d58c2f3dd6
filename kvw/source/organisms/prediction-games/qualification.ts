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
const marksOf = (rows: readonly Qualifier[]): ReadonlySet<number> =>
	new Set(qualified(rows).map(({ team }) => team.id));

/** The order of a group's teams, and whom the sport's rule sends on, as a text to compare. */
const tableOf = (automatic: readonly Qualifier[], name: string): string =>
	automatic
		.filter(({ group }) => group === name)
		.map(({ qualified, team }) => [team.id, qualified].join(" "))
		.join();

/** Who goes on, and who would by the tables alone. */
export interface Choice {
	readonly automatic: readonly Qualifier[];
	readonly qualification: readonly Qualifier[];
}

/**
 * All teams as the tables send them on now, but in each group whose table is the same as before those that
 * were chosen then. Where that would change their number, the tables alone count.
 */
export function keepChoice(
	automatic: readonly Qualifier[],
	before: Choice,
): readonly Qualifier[] {
	const chosen = marksOf(before.qualification);
	const isSame = (group: string) =>
		tableOf(automatic, group) === tableOf(before.automatic, group);
	const rows = automatic.map((row) =>
		isSame(row.group) ? { ...row, qualified: chosen.has(row.team.id) } : row,
	);
	return qualified(rows).length === chosen.size ? rows : automatic;
}

/** Whether teams that were chosen, or left out, against the tables no longer are. */
export function isChoiceLost(
	{ automatic, qualification }: Choice,
	rows: readonly Qualifier[],
): boolean {
	const [sent, now] = [marksOf(automatic), marksOf(rows)];
	return qualification.some(
		({ qualified, team: { id } }) =>
			qualified !== sent.has(id) && qualified !== now.has(id),
	);
}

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

/** Gives the places that are left to teams by chance: those that have one keep it. */
export function fill<Team extends { readonly qualified: boolean }>(
	rows: readonly Team[],
	places: number,
): readonly Team[] {
	const left = Math.max(0, places - qualified(rows).length);
	const others = rows.filter((row) => !row.qualified);
	const chosen = new Set(shuffle(others).slice(0, left));
	return rows.map((row) =>
		chosen.has(row) ? { ...row, qualified: true } : row,
	);
}
