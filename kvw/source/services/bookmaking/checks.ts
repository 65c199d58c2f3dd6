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

const linesIn = (books: readonly Book[]) =>
	books.filter(hasLines).flatMap((book) =>
		rowsOf(book).map(({ odds: [first] }) => ({
			book,
			value: first ? lineOf(first) : 0,
		})),
	);

/** Whether the books of a player offer a line twice. */
export function hasRepeats(books: readonly Book[]): boolean {
	const offers = linesIn(books).map(
		({ book, value }) => `${marketOf(book)} ${value}`,
	);
	return new Set(offers).size < offers.length;
}

/** Why books about players can't be saved together, if there is a reason. */
export function faultOf(
	books: readonly Book[],
	match: RealMatch | undefined,
	round = match?.gameweek,
	current = match?.season?.currentRound,
): Fault | undefined {
	if (match?.status !== "pending") return "live_match_validate";
	if (Number(round) < Number(current)) return "gameweek_validate";
	if (linesIn(books).some(({ value }) => !(value > 0)))
		return "points_required";
	if (hasRepeats(books)) return "points_validate";
	const isPoor = books.some((book) => !book.isExchange && hasPoorPrice(book));
	return isPoor ? "invalid_odds" : undefined;
}
