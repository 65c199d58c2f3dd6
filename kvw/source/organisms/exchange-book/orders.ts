import type { Answer } from "../../lib/model";
import { Book, OddsExchange } from "../../models/betting";
import type { Season } from "../../models/season";
import { noteOffers } from "../../services/still-offered";

/** Whoever shows the orders of a book. */
interface Viewer {
	readonly book?: Book | undefined;
}

/** A request that is still to be sent, and those who wait for it. */
interface Round {
	viewers: Set<Viewer>;
	answer: Promise<Answer>;
}

/** Whoever places an order hears of it twice, by its answer and by the socket: he asks once. */
const A_MOMENT = 50;

const rounds = new Map<Season, Round>();
/** Ends with the latest request of each season. */
const underWay = new WeakMap<Season, Promise<unknown>>();

function request(season: Season, book?: Book): Promise<Answer> {
	const answer = OddsExchange.load({
		season_id: season.id,
		is_exchange: true,
		book_id: book?.id,
		x: Date.now(),
	});
	const end = answer.catch(() => {});
	underWay.set(season, end);
	return answer;
}

async function ask(season: Season, viewers: Set<Viewer>): Promise<Answer> {
	// An answer that came after a later one would bring back orders that are gone.
	await underWay.get(season);
	await new Promise((resolve) => setTimeout(resolve, A_MOMENT));
	rounds.delete(season);
	const books = [...viewers].flatMap(({ book }) => book ?? []);
	const dropOthers = noteOffers(books.flatMap(({ odds }) => odds));
	const [only] = books;
	const answer = await request(season, books.length === 1 ? only : undefined);
	dropOthers(answer);
	const open = answer.odds && new Set(answer.odds.map(({ book }) => book));
	// One that is missing has closed. It keeps its orders, for it may open again.
	for (const book of books)
		if (open && !open.has(book)) Book.instance(book.id, { disabled: true });
	return answer;
}

/** Loads what people bet on in a season, with all orders. */
export const loadMarkets = (season: Season): Promise<Answer> => request(season);

/**
 * Loads the orders of a book as they are from now on; those that are gone leave the store. The books of a
 * season share one request after the other, for thousands of pages hear of each order at once.
 */
export function loadOrders(season: Season, viewer: Viewer): Promise<Answer> {
	let round = rounds.get(season);
	if (!round) {
		const viewers = new Set<Viewer>();
		round = { viewers, answer: ask(season, viewers) };
		rounds.set(season, round);
	}
	round.viewers.add(viewer);
	return round.answer;
}

/** Whether this viewer waits for a request that is still to be sent, and will tell of all until then. */
export const isWaiting = (season: Season, viewer: Viewer): boolean =>
	rounds.get(season)?.viewers.has(viewer) ?? false;
