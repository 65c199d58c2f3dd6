import type { GameweekPrice } from "../../models/gameweek-price";
import type { RealMatch } from "../../models/real-match";
import type { SeasonPrice } from "../../models/season-price";

const time = ({ createdAt }: SeasonPrice) => createdAt?.valueOf() ?? 0;

/** What a player costs in tournaments of one round, in the round of a match; 0 without a price. */
export function roundPriceAt(
	prices: readonly GameweekPrice[],
	match: RealMatch,
): number {
	const price = prices.find(
		({ gameweek, seasonId }) =>
			Number(gameweek) === Number(match.gameweek) &&
			seasonId === match.seasonId,
	);
	return Number(price?.price ?? 0);
}

/** What a player cost in tournaments of several rounds when a match began; 0 before his first price. */
export function seasonPriceAt(
	prices: readonly SeasonPrice[],
	match: RealMatch,
): number {
	const start = match.startTime?.valueOf() ?? 0;
	// Who plays in a league and a cup has prices in both.
	const known = prices.filter(
		(price) => price.seasonId === match.seasonId && time(price) < start,
	);
	const newest = known.sort((a, b) => time(b) - time(a))[0];
	return Number(newest?.price ?? 0);
}
