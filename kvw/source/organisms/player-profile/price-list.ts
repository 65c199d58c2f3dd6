import type { GameweekPrice } from "../../models/gameweek-price";
import type { RealMatch } from "../../models/real-match";
import type { SeasonPrice } from "../../models/season-price";
import {
	roundPriceAt,
	seasonPriceAt,
} from "../../services/teams/player-prices";

export type PriceChange = "up" | "down" | "same";

/** What the player cost at a match; 0 where he had no price. */
export interface PriceRow {
	match: RealMatch;
	roundPrice: number;
	seasonPrice: number;
	/** Since the match before, where both have a season price. */
	change: PriceChange | undefined;
}

function changeOf(before: number, now: number): PriceChange | undefined {
	if (!before || !now) return undefined;
	if (before === now) return "same";
	return now > before ? "up" : "down";
}

export function priceRows(
	matches: readonly RealMatch[],
	gameweekPrices: readonly GameweekPrice[],
	seasonPrices: readonly SeasonPrice[],
): PriceRow[] {
	let before = 0;
	return matches.map((match) => {
		const seasonPrice = seasonPriceAt(seasonPrices, match);
		const change = changeOf(before, seasonPrice);
		before = seasonPrice;
		return {
			match,
			roundPrice: roundPriceAt(gameweekPrices, match),
			seasonPrice,
			change,
		};
	});
}
