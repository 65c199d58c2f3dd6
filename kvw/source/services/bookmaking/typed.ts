import type { AssertionGroup } from "../../models/assertion-group";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { complete, isTooLate } from "../network/request";
import uuid from "../uuid";
import { loadBooks } from "./load";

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

export function type(odds: Odds, fields: Typed): void {
	typedOdds.set(odds, { ...typedOdds.get(odds), ...fields });
}

export function typeEvent(book: Book, event: BookEvent): void {
	typedEvents.set(book, event);
}

/** Whether the server doesn't have the book as it is shown. */
export const isChanged = (book: Book): boolean =>
	book.id < 0 ||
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

/** Runs something that reads a book while its records hold what was typed. */
function withTyped<T>(book: Book, read: () => T): T {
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

/**
 * What new books are sent with. Browsers repeat a request by themselves, and people press again when no
 * answer comes: a book with the same `uuid` is stored once.
 */
const uuids = new WeakMap<Book, string>();

interface SentOdds extends Pick<Odds, "id" | "odds"> {
	value?: Odds["value"];
}

/** What an outcome is, within its book. */
const placeOf = ({ over, realPlayerId, realTeamId, row }: Odds): string =>
	[row || 0, realPlayerId || realTeamId, Boolean(over)].join();

/**
 * Sends a new book again that got no answer. The server may have stored it as it was at first: then what
 * was typed since is a change of that one.
 */
async function sendAgain(book: Book): Promise<Book> {
	const event = eventOf(book);
	const wanted = book.odds.map((odds) => ({
		odds,
		typed: { odds: priceOf(odds), value: lineOf(odds) },
	}));
	const stored = await send(book);
	const others = [...stored.odds];
	for (const { odds, typed } of wanted) {
		const place = others.findIndex((other) => placeOf(other) === placeOf(odds));
		const [known] = place < 0 ? [] : others.splice(place, 1);
		if (!known) odds.book = stored;
		else if (priceOf(known) === typed.odds && lineOf(known) === typed.value)
			continue;
		type(known ?? odds, typed);
	}
	if (event !== stored.event) typeEvent(stored, event);
	const isOtherKind = Boolean(stored.isExchange) !== Boolean(book.isExchange);
	stored.isExchange = Boolean(book.isExchange);
	drop(book);
	const saved =
		isOtherKind || isChanged(stored) ? await saveBook(stored) : stored;
	// These were taken out meanwhile.
	await Promise.all(others.map((odds) => odds.destroy()));
	return saved;
}

/** A book as it is shown now, with the latest of what others set: all its prices are sent. */
async function bodyOf(book: Book): Promise<object> {
	const typed = new Map(book.odds.map((odds) => [odds, typedOdds.get(odds)]));
	const body = withTyped(book, () => book.toJSON());
	const id = book.odds.find(({ realMatchId }) => realMatchId)?.realMatchId;
	if (book.id < 0 || !id) return body;
	await loadBooks({ id });
	const outcomes = new Map(
		(body.odds as SentOdds[]).map((one) => [one.id, one]),
	);
	for (const [odds, { odds: price, value } = {}] of typed) {
		const sent = outcomes.get(odds.id);
		if (!sent) continue;
		sent.odds = price ?? (odds.odds || 0);
		if ("value" in sent) sent.value = value ?? odds.value;
	}
	return body;
}

async function send(book: Book): Promise<Book> {
	const id = uuids.get(book) ?? uuid();
	if (book.id < 0) uuids.set(book, id);
	try {
		const answer = await book.save({ book: await bodyOf(book), uuid: id });
		return complete(answer, "book").book;
	} catch (error) {
		// It was never stored: the next attempt is the first.
		if (isTooLate(error)) uuids.delete(book);
		throw error;
	}
}

/** Sends a book as it is shown. What was typed is forgotten once it is stored. */
export async function saveBook(book: Book): Promise<Book> {
	if (uuids.has(book)) return sendAgain(book);
	const sent = book.odds.map((odds) => [odds, typedOdds.get(odds)] as const);
	const event = typedEvents.get(book);
	const saved = await send(book);
	for (const [odds, typed] of sent) {
		// What has been typed meanwhile waits for the next save.
		if (typedOdds.get(odds) === typed) typedOdds.delete(odds);
		// The answer holds it under the server's id.
		if (odds.id < 0) odds.remove();
	}
	if (typedEvents.get(book) === event) typedEvents.delete(book);
	if (book.id < 0) drop(book);
	return saved;
}
