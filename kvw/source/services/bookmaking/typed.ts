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

export const priceOf = (odds: Odds): number =>
	typedOdds.get(odds)?.odds ?? (odds.odds || 0);

export const lineOf = (odds: Odds): number =>
	typedOdds.get(odds)?.value ?? (Number(odds.value) || 0);

export const eventOf = (book: Book): BookEvent =>
	typedEvents.get(book) ?? book.event;

/** Prices that a save was refused for, until others are typed. */
const wrongPrices = new WeakSet<Odds>();

export const hasWrongPrice = (odds: Odds): boolean => wrongPrices.has(odds);

export const markPrice = (odds: Odds): unknown => wrongPrices.add(odds);

export function type(odds: Odds, fields: Typed): void {
	wrongPrices.delete(odds);
	typedOdds.set(odds, { ...typedOdds.get(odds), ...fields });
}

export function typeEvent(book: Book, event: BookEvent): void {
	typedEvents.set(book, event);
}

/** Whether the server doesn't have what was typed for an outcome. */
export const isTyped = (odds: Odds): boolean =>
	typedOdds.has(odds) &&
	(odds.id < 0 ||
		priceOf(odds) !== (odds.odds || 0) ||
		lineOf(odds) !== (Number(odds.value) || 0));

/** Whether the server doesn't have the book as it is shown. */
export const isChanged = (book: Book): boolean =>
	(book.id < 0 && book.odds.length > 0) ||
	eventOf(book) !== book.event ||
	book.odds.some(isTyped);

/** Forgets what was typed into a book, and the lines that were added to it. */
export function forget(book: Book): void {
	typedEvents.delete(book);
	for (const odds of [...book.odds]) {
		typedOdds.delete(odds);
		wrongPrices.delete(odds);
		if (odds.id < 0 && book.id > 0) odds.remove();
	}
}

/** Takes a book that was never saved out of the store. It has no odds from then on. */
export function drop(book: Book): void {
	for (const odds of [...book.odds]) odds.remove();
	book.remove();
}

/** What has been typed into a book by some moment. */
export interface Draft {
	event: BookEvent | undefined;
	odds: ReadonlyMap<Odds, Typed | undefined>;
}

export const draftOf = (book: Book): Draft => ({
	event: typedEvents.get(book),
	odds: new Map(book.odds.map((odds) => [odds, typedOdds.get(odds)])),
});

/** Forgets a draft that is stored, but nothing that was typed since. */
export function forgetDraft(book: Book, { event, odds: all }: Draft): void {
	for (const [odds, typed] of all)
		if (typedOdds.get(odds) === typed) typedOdds.delete(odds);
	if (typedEvents.get(book) === event) typedEvents.delete(book);
}

/** Runs something that reads a book while its records hold what was typed. */
export function withDraft<T>(book: Book, draft: Draft, read: () => T): T {
	const { event, game } = book;
	const stored = [...draft.odds].map(([odds, typed]) => {
		const { odds: price, value } = odds;
		if (typed) Object.assign(odds, typed);
		return () => typed && Object.assign(odds, { odds: price, value });
	});
	if (draft.event) book.event = draft.event;
	try {
		return read();
	} finally {
		for (const restore of stored) restore();
		Object.assign(book, { event, game });
	}
}
