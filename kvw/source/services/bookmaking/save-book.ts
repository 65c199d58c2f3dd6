import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { complete, isTooLate } from "../network/request";
import uuid from "../uuid";
import { loadBooks } from "./load";
import {
	drop,
	eventOf,
	isChanged,
	lineOf,
	noteTyped,
	priceOf,
	type,
	typedFor,
	typeEvent,
	withTyped,
} from "./typed";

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

/**
 * A book as it is shown now, with the latest of what others set: all its prices are sent, but for those that
 * others have deleted.
 */
async function bodyOf(book: Book): Promise<object> {
	const typed = new Map(book.odds.map((odds) => [odds, typedFor(odds)]));
	const body = withTyped(book, () => book.toJSON());
	const id = book.odds.find(({ realMatchId }) => realMatchId)?.realMatchId;
	if (book.id < 0 || !id) return body;
	await loadBooks({ id });
	const present = new Set(book.odds.map((odds) => odds.id));
	const sent = (body.odds as SentOdds[]).filter((one) => present.has(one.id));
	const outcomes = new Map(sent.map((one) => [one.id, one]));
	for (const [odds, { odds: price, value } = {}] of typed) {
		const one = outcomes.get(odds.id);
		if (!one) continue;
		one.odds = price ?? (odds.odds || 0);
		if ("value" in one) one.value = value ?? odds.value;
	}
	return { ...body, odds: sent };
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
	const sent = [...book.odds];
	const forgetTyped = noteTyped(book);
	const saved = await send(book);
	forgetTyped();
	// The answer holds new ones under the server's ids.
	for (const odds of sent) if (odds.id < 0) odds.remove();
	if (book.id < 0) drop(book);
	return saved;
}
