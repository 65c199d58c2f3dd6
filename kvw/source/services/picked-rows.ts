import type { Odds } from "../models/odds";

/**
 * The odds that tell what somebody has picked: those themselves, and after them the players that his own has
 * to beat. A line has no opponents.
 */
export function pickedRows(odds: Odds): Odds[] {
	const { book } = odds;
	if (!book || book.isOverUnder) return [odds];
	const others = book.odds.filter((one) => one !== odds && one.realPlayer);
	return [odds, ...others];
}
