import type { Dayjs } from "dayjs";
import type { FantasyTeam } from "../../models/fantasy-team";

/** The entries whose tournaments ended in the same month, as the user's calendar has it. */
export interface Month {
	/** "YYMM"; none for tournaments without a known end. */
	key: string;
	/** When the first of them ended. */
	end: Dayjs | undefined;
	fantasyTeams: FantasyTeam[];
}

const endOf = ({ tournament }: FantasyTeam) => tournament?.endTime;
const time = (end?: Dayjs) => end?.valueOf() ?? 0;

/** The newest month first; within a month, what ended first. */
export function monthGroups(fantasyTeams: readonly FantasyTeam[]): Month[] {
	const months = new Map<string, Month>();
	const inOrder = fantasyTeams.toSorted(
		(a, b) => time(endOf(a)) - time(endOf(b)),
	);
	for (const team of inOrder) {
		const end = endOf(team);
		const key = end?.format("YYMM") ?? "";
		const month = months.get(key);
		if (month) month.fantasyTeams.push(team);
		else months.set(key, { key, end, fantasyTeams: [team] });
	}
	return [...months.values()].reverse();
}
