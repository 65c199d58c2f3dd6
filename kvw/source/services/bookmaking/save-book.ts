import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { complete, isTooLate } from "../network/request";
import { noteOffers } from "../still-offered";
import uuid from "../uuid";
import { loadBooks } from "./load";
import {
	draftOf,
	drop,
	eventOf,
	forgetDraft,
	isChanged,
	lineOf,
	priceOf,
	type,
	typeEvent,
	withDraft,
} from "./typed";

/**
 * What new books are sent with. Browsers repeat a request by themselves, and people press again when no
 * answer comes: a book with the same `uuid` is stored once.
 */
const uuids = new WeakMap<Book, string>();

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
	// These were taken out meanwhile. With another event they would be there under other ids.
	await Promise.all(others.map((odds) => odds.destroy()));
	return isOtherKind || isChanged(stored) ? saveBook(stored) : stored;
}

/**
 * A book with what was typed into it by now, and beside that with the latest of what others have set. Prices
 * that they have added or deleted meanwhile are not sent.
 */
async function bodyOf(book: Book): Promise<object> {
	const draft = draftOf(book);
	const id = book.odds.find(({ realMatchId }) => realMatchId)?.realMatchId;
	if (book.id > 0 && id) await loadBooks({ id });
	const ids = new Set([...draft.odds.keys()].map((odds) => odds.id));
	const body = withDraft(book, draft, () => {
		book.separateLines();
		return book.toJSON();
	});
	const odds = (body.odds as Pick<Odds, "id">[]).filter((one) =>
		ids.has(one.id),
	);
	return { ...body, odds };
}

async function send(book: Book): Promise<Book> {
	const id = uuids.get(book) ?? uuid();
	if (book.id < 0) uuids.set(book, id);
	try {
		const body = await bodyOf(book);
		// One whose line or event has changed is there under another id.
		const dropOthers = noteOffers(book.odds);
		const answer = await book.save({ book: body, uuid: id });
		dropOthers(answer);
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
	const draft = draftOf(book);
	const saved = await send(book);
	forgetDraft(book, draft);
	// The answer holds new ones under the server's ids.
	for (const odds of sent) if (odds.id < 0) odds.remove();
	if (book.id < 0) drop(book);
	return saved;
}
