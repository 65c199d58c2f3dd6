import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { rowsOf } from "../../services/bookmaking/lines";

/** Whether the odds are about this match, by itself or among those of its round or season. */
function covers(odds: Odds, match: RealMatch): boolean {
	if (odds.realMatchId) return odds.realMatch === match;
	const { round, rounds, season } = odds;
	if (season !== match.season) return false;
	if (rounds?.length) return rounds.includes(match.gameweek);
	return !round || round === match.gameweek;
}

/** The books about a player of a line-up. */
export const booksFor = (
	books: readonly Book[],
	{ realMatch, realPlayer }: RealPlayerMatchStat,
): Book[] =>
	books.filter(({ odds }) =>
		odds.some(
			(one) =>
				realMatch && one.realPlayer === realPlayer && covers(one, realMatch),
		),
	);

/** How many lines and duels there are, by who sets the prices. */
export function betsMarkets(books: readonly Book[]): string {
	const count = (isExchange: boolean) =>
		books
			.filter((book) => Boolean(book.isExchange) === isExchange)
			.flatMap(rowsOf).length;
	return `(S:${count(false)} + Ex:${count(true)})`;
}

const cyclists = [
	"captain",
	"manager",
	"support",
	"tempo",
	"youth",
	"climber",
	"sprinter",
];

/** The players of one side in the order of their positions. */
export function sortedLineups(
	entries: readonly RealPlayerMatchStat[],
	{ isCycling }: RealMatch,
): RealPlayerMatchStat[] {
	const place = (entry: RealPlayerMatchStat): number => {
		const member = entry.realPlayer?.membershipIn(entry.season);
		if (isCycling) return cyclists.indexOf(member?.position ?? "");
		return member?.positionIndex ?? entry.positionIndex;
	};
	return [...entries].sort((a, b) => place(a) - place(b));
}
