import type { Odds } from "../models/odds";
import type { OddsExchange } from "../models/odds-exchange";

interface Content {
	odds?: readonly Odds[];
	oddsExchanges?: readonly OddsExchange[];
}

/** Whether an outcome takes no bets any more, as far as the page knows. */
export const isClosed = ({ book, disable }: Odds): boolean =>
	Boolean(disable || book?.disabled);

/**
 * An answer adds its records to those that are there, but takes none away. Call this with the odds that it
 * may be about before it is asked for, and the result with the answer: outcomes and orders that its books
 * no longer have leave the store. What has come since is none of its business. A bet slip goes on showing
 * what it holds, as closed, and as it was picked: its book may be about another event by now.
 */
export function noteOffers(odds: readonly Odds[]): (answer: Content) => void {
	const known = new Set<Odds | OddsExchange>(odds);
	const events = new Map(odds.map((one) => [one, one.event]));
	for (const one of odds)
		for (const order of one.oddsExchanges) known.add(order);

	return ({ odds: offered = [], oddsExchanges }) => {
		const present = new Set<Odds | OddsExchange>(offered);
		const books = new Set(offered.map(({ book }) => book));
		for (const one of [...books].flatMap((book) => book?.odds ?? []))
			if (one.id > 0 && known.has(one) && !present.has(one)) {
				one.disable = true;
				one.event = events.get(one);
				one.remove();
			}
		if (!oddsExchanges) return;
		const open = new Set(oddsExchanges);
		for (const order of offered.flatMap((one) => one.oddsExchanges))
			if (known.has(order) && !open.has(order)) order.remove();
	};
}
