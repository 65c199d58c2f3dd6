import { Book, Odds } from "../../models/betting";
import type { RealMatch } from "../../models/real-match";
import { complete, inTime } from "../network/request";
import { noteOffers } from "../still-offered";

/** The parts of a match appear one after the other, and share one request. */
const A_MOMENT = 1000;

/** When each match was asked for its books. */
const asked = new WeakMap<RealMatch, number>();

/** What was told so far is known to be wrong: the next one asks afresh. */
export const outdateBooks = (match: RealMatch): boolean => asked.delete(match);

const offeredOn = (match: RealMatch): Book[] =>
	Odds.all.flatMap(({ book, realMatch }) =>
		book && book.id > 0 && !book.isExchange && realMatch === match ? book : [],
	);

/**
 * What the sportsbook offers on a match, at the present prices. With it comes the element that shows it.
 * Players aren't told of a book that was switched off: one that is missing counts as such.
 */
export async function loadOffer(match: RealMatch): Promise<{ books: Book[] }> {
	const now = performance.now();
	const isOld = now - (asked.get(match) ?? Number.NEGATIVE_INFINITY) > A_MOMENT;
	if (isOld) asked.set(match, now);
	const known = isOld ? offeredOn(match) : [];
	const dropOthers = isOld ? noteOffers(Odds.all) : undefined;
	const answer = complete(
		await Book.load({
			real_match_id: match.id,
			is_exchange: false,
			$reload: isOld,
		}),
		"books",
	);
	dropOthers?.(answer);
	const { books } = answer;
	// A later answer may know them again.
	if (asked.get(match) === now)
		for (const book of known) if (!books.includes(book)) book.disabled = true;
	if (books.length) await inTime(() => import("../../molecules/books/books"));
	return { books };
}
