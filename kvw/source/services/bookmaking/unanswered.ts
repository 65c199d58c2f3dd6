import type { Book } from "../../models/book";
import { Odds } from "../../models/odds";
import emitter from "../emitter";
import { hasLines, marketOf } from "./lines";
import { eventOf, lineOf, priceOf, type } from "./typed";

/** A new outcome as it was sent, or one that has become another by its line or event. */
interface Sent {
	offer: string;
	price: number;
	line: number;
	/** What there was by then. */
	known: ReadonlySet<Odds>;
}

/**
 * New outcomes that were sent, and that no answer has accepted or refused. The server may have stored
 * them, in a book of their own or as lines of another one. Then a later load brings them, and what stands
 * here would be offered a second time.
 */
const unanswered = new WeakMap<Odds, Sent>();

/** The books in which such outcomes were found. */
const homes = new WeakMap<Book, Book>();

/** What is bet on. Two outcomes with the same one are the same offer. */
const offerOf = (book: Book, odds: Odds, line: number): string =>
	[
		hasLines(book) ? "lines" : book.game,
		marketOf(book),
		odds.realMatchId,
		odds.realPlayerId || odds.realTeamId,
		Boolean(odds.over),
		Boolean(odds.draw),
		line,
	].join();

/** Whether it is stored as the outcome that it is now. With another line or event it gets another id. */
const isStored = (book: Book, odds: Odds): boolean =>
	odds.id > 0 &&
	eventOf(book) === book.event &&
	lineOf(odds) === (Number(odds.value) || 0);

/** Has the new outcomes of these books looked for in whatever is loaded, until `forgetSent`. */
export function noteSent(books: readonly Book[]): void {
	const known = new Set(Odds.all);
	for (const book of books)
		for (const odds of book.odds) {
			if (isStored(book, odds)) continue;
			const line = lineOf(odds);
			const offer = offerOf(book, odds, line);
			unanswered.set(odds, { offer, price: priceOf(odds), line, known });
		}
}

/** The server has refused them. */
export function forgetSent(books: readonly Book[]): void {
	for (const { odds } of books) for (const one of odds) unanswered.delete(one);
}

export const isSent = (odds: Odds): boolean => unanswered.has(odds);

export const isUnsettled = ({ odds }: Book): boolean => odds.some(isSent);

/** The book that holds what was typed into this one: itself, unless its outcomes turned out to be stored. */
export const homeOfTyped = (book: Book): Book =>
	book.odds.length ? book : (homes.get(book) ?? book);

/** Puts stored outcomes in the place of those that were sent without an answer. */
export function settle(): void {
	const stored = new Set(Odds.all.filter(({ book, id }) => book && id > 0));
	for (const odds of Odds.all.filter((one) => unanswered.has(one))) {
		const { book } = odds;
		const sent = unanswered.get(odds);
		// It may have become another offer since.
		if (!book || !sent || offerOf(book, odds, sent.line) !== sent.offer)
			continue;
		const twin = [...stored].find(
			(one) =>
				!sent.known.has(one) &&
				one.book &&
				offerOf(one.book, one, Number(one.value) || 0) === sent.offer,
		);
		if (!twin?.book) continue;
		stored.delete(twin);
		if (priceOf(odds) !== sent.price) type(twin, { odds: priceOf(odds) });
		if (lineOf(odds) !== sent.line) type(twin, { value: lineOf(odds) });
		odds.remove();
		unanswered.delete(odds);
		if (book.odds.length) continue;
		homes.set(book, twin.book);
		book.remove();
		emitter.emit("book:removed", { book });
	}
}
