import { Book, Odds } from "../../models/betting";
import type { RealMatch } from "../../models/real-match";
import emitter from "../emitter";
import { noteOffers } from "../still-offered";
import { settle } from "./unanswered";

/**
 * The books of a match with all that operators see: the orders, and who has bet. Those who ask at the
 * same moment share the request. A new bet is no change of the odds that it is on, so `books:loaded`
 * has whoever shows figures draw them again.
 */
export async function loadBooks(match: Pick<RealMatch, "id">) {
	const dropOthers = noteOffers(Odds.all);
	const query = { real_match_id: match.id, show_all: true, $reload: true };
	const answer = await Book.load(query);
	// First, for it takes over what was typed into those that are gone.
	settle();
	dropOthers(answer);
	emitter.emit("books:loaded");
	return answer;
}
