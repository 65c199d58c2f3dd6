import type { AssertionGroup } from "../../models/assertion-group";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";

type BookEvent = AssertionGroup["event"];

/** What was typed for one outcome: its price, and its line as it is stored. */
interface Typed {
	odds?: number;
	value?: number;
}

/**
 * What operators have typed and not saved yet. It stands beside the records: no answer of the server
 * undoes it, and whoever else shows them sees the prices that count.
 */
const typedOdds = new WeakMap<Odds, Typed>();
const typedEvents = new WeakMap<Book, BookEvent>();

export const typedFor = (odds: Odds): Typed | undefined => typedOdds.get(odds);

export const priceOf = (odds: Odds): number =>
	typedOdds.get(odds)?.odds ?? (odds.odds || 0);

export const lineOf = (odds: Odds): number =>
	typedOdds.get(odds)?.value ?? (Number(odds.value) || 0);

export const eventOf = (book: Book): BookEvent =>
	typedEvents.get(book) ?? book.event;

export function type(odds: Odds, fields: Typed): void {
	typedOdds.set(odds, { ...typedOdds.get(odds), ...fields });
}

export function typeEvent(book: Book, event: BookEvent): void {
	typedEvents.set(book, event);
}

/** Whether the server doesn't have the book as it is shown. */
export const isChanged = (book: Book): boolean =>
	(book.id < 0 && book.odds.length > 0) ||
	eventOf(book) !== book.event ||
	book.odds.some(
		(odds) =>
			typedOdds.has(odds) &&
			(odds.id < 0 ||
				priceOf(odds) !== (odds.odds || 0) ||
				lineOf(odds) !== (Number(odds.value) || 0)),
	);

/** Forgets what was typed into a book, and the lines that were added to it. */
export function forget(book: Book): void {
	typedEvents.delete(book);
	for (const odds of [...book.odds]) {
		typedOdds.delete(odds);
		if (odds.id < 0 && book.id > 0) odds.remove();
	}
}

/** Takes a book that was never saved out of the store. It has no odds from then on. */
export function drop(book: Book): void {
	for (const odds of [...book.odds]) odds.remove();
	book.remove();
}

/** Gives what forgets all that is typed by now, but nothing that is typed from now on. */
export function noteTyped(book: Book): () => void {
	const event = typedEvents.get(book);
	const noted = book.odds.map((odds) => [odds, typedOdds.get(odds)] as const);
	return () => {
		for (const [odds, typed] of noted)
			if (typedOdds.get(odds) === typed) typedOdds.delete(odds);
		if (typedEvents.get(book) === event) typedEvents.delete(book);
	};
}

/** Runs something that reads a book while its records hold what was typed. */
export function withTyped<T>(book: Book, read: () => T): T {
	const { event, game } = book;
	const stored = book.odds.map(({ odds, value }) => ({ odds, value }));
	const all = [...book.odds];
	for (const odds of all) Object.assign(odds, typedOdds.get(odds));
	book.event = eventOf(book);
	try {
		return read();
	} finally {
		for (const [index, odds] of all.entries())
			if (typedOdds.has(odds)) Object.assign(odds, stored[index]);
		Object.assign(book, { event, game });
	}
}
