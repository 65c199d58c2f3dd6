import { Book, Odds } from "../../models/betting";
import type { RealMatch } from "../../models/real-match";
import { noteOffers } from "../still-offered";

/** The parts of a match appear one after the other, and share one request. */
const A_MOMENT = 1000;

/** When each match was asked for its books. */
const asked = new WeakMap<RealMatch, number>();

/** What the sportsbook offers on a match, at the present prices. With it comes the element that shows it. */
export async function loadBooks(match: RealMatch): Promise<{ books: Book[] }> {
	const now = performance.now();
	const isOld = now - (asked.get(match) ?? Number.NEGATIVE_INFINITY) > A_MOMENT;
	if (isOld) asked.set(match, now);
	const dropOthers = isOld ? noteOffers(Odds.all) : undefined;
	const answer = await Book.load({
		real_match_id: match.id,
		is_exchange: false,
		$reload: isOld,
	});
	dropOthers?.(answer);
	const { books = [] } = answer;
	if (books.length) await import("../../molecules/books/books");
	return { books };
}
