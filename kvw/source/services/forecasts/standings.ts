import type { RealTeam } from "../../models/real-team";

/** A match with the goals that count here, be they real or forecast. */
interface Result {
	homeTeam?: RealTeam | undefined;
	awayTeam?: RealTeam | undefined;
	/** Home and away. A match without goals counts as a goalless draw. */
	score?: readonly (number | null)[] | null | undefined;
}

/** How a team stands in its group. */
export interface Standing {
	team: RealTeam;
	points: number;
	matchesPlayed: number;
	/** Scored and conceded. */
	winGoals: number;
	lostGoals: number;
}

export const goalDifference = ({ winGoals, lostGoals }: Standing): number =>
	winGoals - lostGoals;

/** Which of two teams stands first by what they have reached; 0 when nothing tells them apart. */
export const byResults = (a: Standing, b: Standing): number =>
	b.points - a.points ||
	goalDifference(b) - goalDifference(a) ||
	b.winGoals - a.winGoals;

function count(row: Standing, scored: number, conceded: number): void {
	row.matchesPlayed += 1;
	row.winGoals += scored;
	row.lostGoals += conceded;
	if (scored === conceded) row.points += 1;
	else if (scored > conceded) row.points += 3;
}

/** The table of a group. Teams that are level stand in the order in which the matches name them. */
export function standings(results: readonly Result[]): Standing[] {
	const rows = new Map<RealTeam, Standing>();
	const rowOf = (team: RealTeam): Standing => {
		const known = rows.get(team);
		if (known) return known;
		const row = {
			team,
			points: 0,
			matchesPlayed: 0,
			winGoals: 0,
			lostGoals: 0,
		};
		rows.set(team, row);
		return row;
	};
	for (const { awayTeam, homeTeam, score } of results) {
		if (!homeTeam || !awayTeam) continue;
		const [home, away] = [score?.[0] ?? 0, score?.[1] ?? 0];
		count(rowOf(homeTeam), home, away);
		count(rowOf(awayTeam), away, home);
	}
	return [...rows.values()].sort(byResults);
}
