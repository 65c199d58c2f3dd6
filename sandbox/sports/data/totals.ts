/*
 * Adds up a player's matches into one record for the season. Figures in `single` are dropped,
 * other numbers are summed, and those in `averaged` are then divided by the number of matches.
 */
import type { SportName } from "../../../kelvane-rules";
import { add, count, type Stats } from "../play/script";
import type { RealPlayerMatchStat } from "../real-player-match-stats";
import type { RealTeamMembership } from "../real-team-memberships";

/** Figures of which the sum would say nothing. */
const single =
	/^(rank|rank_diff|lane|shirt|distance|bouts|km_time|.*_rank|.*_dravo)$/;
const averaged = ["hit_percentage", "gold_per_min", "xp_per_min"];

/** A player's season: his matches added up, as a record without a match and without an id. */
export function sumOf(
	{ realPlayerId, realTeamId, seasonId, position }: RealTeamMembership,
	played: readonly RealPlayerMatchStat[],
	gameType: SportName,
): Omit<RealPlayerMatchStat, "id" | "realMatchId"> {
	const stats: Stats = {};
	let minutesPlayed = 0;
	let totalPoints = 0;
	for (const match of played) {
		minutesPlayed += match.minutesPlayed;
		totalPoints += match.totalPoints;
		for (const [name, value] of Object.entries(match.stats)) {
			if (single.test(name)) continue;
			// What is not a number is overwritten, so the last match in `played` that has it
			// decides.
			if (typeof value === "number") add(stats, name, value);
			else stats[name] = value;
		}
	}
	for (const name of averaged) {
		if (!(name in stats)) continue;
		// Divides by all matches, also those without the figure: 40 and 50 in two of three matches
		// give 30. Without matches `stats` is empty and this is not reached.
		stats[name] = Math.round(count(stats, name) / played.length);
	}
	return {
		realPlayerId,
		realTeamId,
		seasonId,
		position,
		lineup: "confirmed",
		status: "finished",
		minutesPlayed,
		fullTeam: 0,
		totalPoints,
		gameType,
		stats,
	};
}
