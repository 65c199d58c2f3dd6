import type { Book } from "../../models/book";
import type { RealMatch } from "../../models/real-match";
import { hasLines, marketOf, rowsOf } from "./lines";
import { lineOf, priceOf } from "./typed";

/** Why something can't be done to a book, as a key of the namespace "book". */
export type Fault =
	| "live_match_validate"
	| "gameweek_validate"
	| "points_required"
	| "points_validate"
	| "invalid_odds"
	| "customer_already_placed"
	| "delete_duel_validate";

/** Who bets 10 at a price of 1 can win nothing. */
export const hasPoorPrice = ({ odds }: Book): boolean =>
	odds.some((one) => !(priceOf(one) > 1));

/** Why books about players can't be saved together, if there is a reason. */
export function faultOf(
	books: readonly Book[],
	match: RealMatch | undefined,
	round = match?.gameweek,
	current = match?.season?.currentRound,
): Fault | undefined {
	if (match?.status !== "pending") return "live_match_validate";
	if (Number(round) < Number(current)) return "gameweek_validate";
	const lines = books.filter(hasLines).flatMap((book) =>
		rowsOf(book).map(({ odds: [first] }) => ({
			book,
			value: first ? lineOf(first) : 0,
		})),
	);
	if (lines.some(({ value }) => !(value > 0))) return "points_required";
	const offers = lines.map(({ book, value }) => `${marketOf(book)} ${value}`);
	if (new Set(offers).size < offers.length) return "points_validate";
	const isPoor = books.some((book) => !book.isExchange && hasPoorPrice(book));
	return isPoor ? "invalid_odds" : undefined;
}
