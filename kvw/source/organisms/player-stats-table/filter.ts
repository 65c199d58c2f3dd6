import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";

export interface Filter {
	side?: string | undefined;
	position?: string | undefined;
	excludePosition?: string | undefined;
	excludePositions?: readonly string[] | undefined;
	/** 0 stands for all. */
	batch?: number | undefined;
}

/** The team of a side, if the match has one there: `awayTeam` always names somebody. */
export const teamOf = ({ teams }: RealMatch, side: string) =>
	teams[side === "home" ? 0 : 1];

/** Gives the test for those of a match's players whom a table is about. */
export function filterTest(
	match: RealMatch,
	{ batch, excludePosition, excludePositions, position, side }: Filter,
): (record: RealPlayerMatchStat) => boolean {
	const team = side ? teamOf(match, side) : undefined;
	if (side && !team) return () => false;
	return (record) =>
		(record.lineup === "confirmed" || record.lineup === "bench") &&
		(!team || record.realTeamId === team.id) &&
		(!position || record.position === position) &&
		(!excludePosition || record.position !== excludePosition) &&
		(!batch || record.batch === batch) &&
		!excludePositions?.includes(record.position);
}

const idle: Readonly<Record<string, readonly string[]>> = {
	football: ["not_play", "not_started", "bench_unplayed"],
	cricket: ["not_play"],
};

/** Whether somebody has a row: where there is little room, everybody has his line. */
export const hasRow = (
	{ sport }: RealMatch,
	{ status }: RealPlayerMatchStat,
): boolean => !idle[sport ?? ""]?.includes(status ?? "");
