import type { Point } from "../../atoms/multi-line-graph/multi-line-graph";
import type { GameweekPrice } from "../../models/gameweek-price";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { SeasonPrice } from "../../models/season-price";

/** What the lines of a player's prices are made from. */
export interface Prices {
	gameweekPrices: readonly GameweekPrice[];
	seasonPrices: readonly SeasonPrice[];
	realPlayerMatchStats: readonly RealPlayerMatchStat[];
}

/** One point for each round that has a price: the round's own price, and that of the season. */
export type PriceSeries = readonly [rounds: Point[], season: Point[]];

const time = (moment?: { valueOf(): number }) => moment?.valueOf() ?? 0;

/** When the player's first match of each round began. */
function startsByRound(stats: readonly RealPlayerMatchStat[]) {
	const starts = new Map<number, number>();
	for (const { realMatch } of stats) {
		if (!realMatch) continue;
		const round = Number(realMatch.gameweek);
		const start = time(realMatch.startTime);
		starts.set(round, Math.min(start, starts.get(round) ?? start));
	}
	return starts;
}

/**
 * Season prices have dates, the graph has rounds: a price counts from the player's next match on. Of
 * several before the same match the newest does.
 */
export function priceSeries({
	gameweekPrices,
	seasonPrices,
	realPlayerMatchStats,
}: Prices): PriceSeries {
	const rounds = gameweekPrices.map(
		({ gameweek, price }): Point => [Number(gameweek), Number(price)],
	);
	if (seasonPrices.length === 0) return [rounds, []];

	const starts = startsByRound(realPlayerMatchStats);
	const changes = new Map<number, number>();
	const byAge = seasonPrices.toSorted(
		(a, b) => time(a.createdAt) - time(b.createdAt),
	);
	for (const { createdAt, price } of byAge) {
		const next = rounds.find(
			([round]) => (starts.get(round) ?? -1) >= time(createdAt),
		);
		if (next) changes.set(next[0], Number(price));
	}

	let price: number | undefined;
	const season = rounds.map(([round]): Point => {
		price = changes.get(round) || price;
		return [round, price];
	});
	return [rounds, season];
}

/** The last points of each line; all of them without a number. */
export const lastOf = (series: PriceSeries, rounds?: number): PriceSeries =>
	rounds ? [series[0].slice(-rounds), series[1].slice(-rounds)] : series;
