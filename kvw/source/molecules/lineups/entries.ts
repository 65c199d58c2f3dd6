import type { Book } from "../../models/book";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";

/** The choice of no single team. */
export const ALL = "All";

/** The statuses that are shown, the surest first. */
export const statuses = ["confirmed", "bench", "expected", "possible"] as const;

/** The order in which cycling names its positions; others come before them. */
const riders = [
	"captain",
	"manager",
	"support",
	"tempo",
	"youth",
	"climber",
	"sprinter",
];

/** The club and position that the player has in the match's season. */
export const membershipOf = ({ realPlayer, season }: RealPlayerMatchStat) =>
	realPlayer?.membershipIn(season);

function place(entry: RealPlayerMatchStat): number {
	const { position, positionIndex } = membershipOf(entry) ?? entry;
	return entry.sport === "cycling" ? riders.indexOf(position) : positionIndex;
}

/** Whom a team fields with this status, by position. */
export const fielded = (
	entries: readonly RealPlayerMatchStat[],
	status: string,
	team: RealTeam,
): RealPlayerMatchStat[] =>
	entries
		.filter(
			({ lineup, realTeamId }) => lineup === status && realTeamId === team.id,
		)
		.sort((a, b) => place(a) - place(b) || a.positionIndex - b.positionIndex);

/** The open books on a player in the match; none of theirs may be about a match that has started. */
export const booksOn = (
	{ realPlayerId }: RealPlayerMatchStat,
	match: RealMatch,
	books: readonly Book[],
): Book[] =>
	books.filter(
		({ disabled, odds }) =>
			disabled === false &&
			odds.some(
				(one) =>
					one.realMatchId === match.id && one.realPlayerId === realPlayerId,
			) &&
			!odds.some(({ realMatch }) => realMatch?.isStarted),
	);
