import { Book, OddsExchange } from "../../models/betting";
import type { RealMatch } from "../../models/real-match";
import emitter from "../emitter";
import { settle } from "./unanswered";

/**
 * The books of a match with all that operators see: the orders, and who has bet. Those who ask at the
 * same moment share the request. A new bet is no change of the odds that it is on, so `books:loaded`
 * has whoever shows figures draw them again.
 */
export async function loadBooks(match: Pick<RealMatch, "id">) {
	const known = new Set(OddsExchange.all);
	const query = { real_match_id: match.id, show_all: true, $reload: true };
	const answer = await Book.load(query);
	const { odds = [], oddsExchanges } = answer;
	const open = new Set(oddsExchanges);
	// Orders that have come since it was asked are none of its business.
	for (const order of odds.flatMap((one) => one.oddsExchanges))
		if (oddsExchanges && known.has(order) && !open.has(order)) order.remove();
	settle();
	emitter.emit("books:loaded");
	return answer;
}
