import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";

/** Whether somebody has a part in a match of his team: some are only for men, women, riders or one horse. */
function concerns(
	match: RealMatch,
	{ position, realPlayerId }: FantasyPlayer,
	{ stats }: Gameweek,
): boolean {
	const { bout, id, matchTypeEnum, sport } = match;
	if (!match.isOpenTo(position)) return false;
	if (sport === "cycling") return !matchTypeEnum || position !== "manager";
	if (sport !== "horses" || bout === -1) return true;
	return Boolean(
		stats[realPlayerId]?.some(({ realMatchId }) => realMatchId === id),
	);
}

const order = ["gameweek", "matchTypeEnum", "bout", "startTime"] as const;

/** What is missing on one side decides nothing. */
function compare(one: RealMatch, other: RealMatch): number {
	for (const field of order) {
		const difference = Number(one[field]) - Number(other[field]);
		if (difference) return difference;
	}
	return 0;
}

/** The matches of a round in which somebody can earn points, an event before its parts. */
export const matchesOf = (
	player: FantasyPlayer,
	gameweek: Gameweek,
): RealMatch[] =>
	(gameweek.matches[player.realTeamId] ?? [])
		.filter((match) => concerns(match, player, gameweek))
		.toSorted(compare);
