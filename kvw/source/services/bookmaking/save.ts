import type { Book } from "../../models/book";
import emitter from "../emitter";
import { isGone, isTooLate } from "../network/request";
import { type Fault, hasRepeats } from "./checks";
import {
	copyLines,
	hasBets,
	hasLines,
	isAboutPlayer,
	isBeside,
	marketOf,
} from "./lines";
import { loadBooks } from "./load";
import { saveBook } from "./save-book";
import { drop, isChanged, isTyped } from "./typed";
import {
	forgetSent,
	homeOfTyped,
	isSent,
	isUnsettled,
	noteSent,
} from "./unanswered";

/**
 * The book that holds the lines of this one once they are saved. New lines join a saved book of the same
 * market, unless somebody has bet on it, or else the first new one.
 */
function homeOf(book: Book, books: readonly Book[]): Book {
	if (book.id > 0 || !hasLines(book)) return book;
	const market = marketOf(book);
	const same = books.filter(
		(other) => hasLines(other) && marketOf(other) === market,
	);
	return (
		same.findLast((other) => other.id > 0 && !hasBets(other)) ??
		same.find(({ id }) => id < 0) ??
		book
	);
}

/** Saves a book, and tells the page. */
export async function publish(book: Book): Promise<Book> {
	const saved = await saveBook(book);
	emitter.emit("book:save-converted-book", { book: saved });
	return saved;
}

/** Other operators have deleted or moved a line: what was typed for it is no price of another. */
const lostLine = () => ({
	message: "book.lost_line" satisfies `book.${Fault}`,
});

/** Saves a book with the lines of others, which are dropped once it has them. */
async function saveWith(book: Book, others: readonly Book[]): Promise<Book> {
	noteSent([book, ...others]);
	const lines = others.flatMap((other) => copyLines(other, book));
	try {
		const saved = await publish(book);
		for (const other of others) drop(other);
		return saved;
	} catch (error) {
		for (const odds of lines) odds.remove();
		if (isTooLate(error)) forgetSent([book, ...others]);
		throw book.id > 0 && isGone(error) ? lostLine() : error;
	}
}

/**
 * The books with what an earlier attempt has stored, though its answer never came, and those that others have
 * opened beside them.
 */
async function latest(typed: readonly Book[]) {
	const odds = typed.flatMap((book) => book.odds);
	const id = odds.find(({ realMatchId }) => realMatchId)?.realMatchId;
	const isPending = typed.some((book) => isUnsettled(book) || isChanged(book));
	if (!id || !isPending) return { books: typed, others: [] };
	const changed = odds.filter((one) => isTyped(one) && !isSent(one));
	const { books: stored = [] } = await loadBooks({ id });
	if (changed.some((one) => !one.book?.odds.includes(one))) throw lostLine();
	const books = [...new Set(typed.map(homeOfTyped))];
	const others = stored.filter(
		(one) => !books.includes(one) && books.some((book) => isBeside(book, one)),
	);
	return { books, others };
}

/**
 * Saves those that have changed, one after the other, and hands each on once it is stored. The first that
 * fails ends it.
 */
export async function saveBooks(
	typed: readonly Book[],
	take: (saved: Book) => void,
): Promise<void> {
	const { books, others } = await latest(typed);
	const all = [...books, ...others];
	// Another operator may have added the same line since the page was loaded.
	if (hasRepeats(all.filter(isAboutPlayer)))
		throw { message: "book.points_validate" satisfies `book.${Fault}` };
	const homes = new Map(books.map((book) => [book, homeOf(book, all)]));
	for (const book of new Set(homes.values())) {
		const joining = books.filter(
			(other) => other !== book && homes.get(other) === book,
		);
		if (joining.length > 0 || isChanged(book))
			take(await saveWith(book, joining));
	}
}
