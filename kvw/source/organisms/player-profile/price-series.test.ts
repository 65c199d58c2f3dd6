/*
 * Checks how dated season prices are turned into points by round for the graph, and into rows by
 * match for the list. Small builders create the models with dates in one month, so that a price
 * can be placed before or after a match by its day number alone.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import type { Point } from "../../atoms/multi-line-graph/multi-line-graph";
import {
	GameweekPrice,
	RealMatch,
	RealPlayerMatchStat,
	SeasonPrice,
} from "../../models";
import { priceRows } from "./price-list";
import { lastOf, priceSeries } from "./price-series";

let ids = 1;
/**
 * Two digits keep the date valid: 5 gives 2027-01-05. Numbers must stay within the month.
 */
const day = (number: number) =>
	`2027-01-${String(number).padStart(2, "0")}T12:00:00Z`;

/** Round 1 is on the 10th, round 2 on the 20th and so on, as far as he has played. */
const stats = (...rounds: number[]) =>
	rounds.map((gameweek) =>
		RealPlayerMatchStat.create({
			id: ids++,
			realMatchId: RealMatch.create({
				id: ids++,
				gameweek,
				startTime: day(gameweek * 10),
			}).id,
		}),
	);

const roundPrices = (...prices: number[]) =>
	prices.map((price, index) =>
		GameweekPrice.create({ id: ids++, gameweek: index + 1, price }),
	);

/**
 * Keys are days, values are prices. The prices are stored as text, so the series has to turn them
 * into numbers.
 */
const seasonPrices = (prices: Record<number, number>) =>
	Object.entries(prices).map(([date, price]) =>
		SeasonPrice.create({
			id: ids++,
			price: String(price),
			createdAt: day(Number(date)),
		}),
	);

const none = undefined;

// In the second case the matches are on the 10th and 30th. The prices of the 11th and 21st both
// wait for round 3, where the newer one, 7, wins, and round 2 keeps 5. In the third, nothing is
// played after the 25th, so 9 never appears.
test.each<[string, Record<number, number>, number[], Point[]]>([
	[
		"counts from the next match on",
		{ 1: 5, 11: 6 },
		[1, 2, 3],
		[
			[1, 5],
			[2, 6],
			[3, 6],
		],
	],
	[
		"is the newest where he has missed rounds",
		{ 1: 5, 11: 6, 21: 7 },
		[1, 3],
		[
			[1, 5],
			[2, 5],
			[3, 7],
		],
	],
	[
		"is left out after his last match",
		{ 12: 6, 25: 9 },
		[1, 2],
		[
			[1, none],
			[2, 6],
			[3, 6],
		],
	],
	["is no line without any", {}, [1], []],
])("the season's price %s", (_, prices, played, line) => {
	const series = priceSeries({
		gameweekPrices: roundPrices(4, 4.5, 5),
		seasonPrices: seasonPrices(prices),
		realPlayerMatchStats: [
			...stats(...played).reverse(),
			// The season's totals belong to no match.
			RealPlayerMatchStat.create({}),
		],
	});
	expect(series).toEqual([
		[
			[1, 4],
			[2, 4.5],
			[3, 5],
		],
		line,
	]);
	// Both lines are cut alike, and an empty one stays empty.
	expect(lastOf(series, 1)).toEqual([[[3, 5]], line.slice(-1)]);
	expect(lastOf(series)).toBe(series);
});

test("the list tells how the season's price has moved since the match before", () => {
	const matches = [1, 2, 3, 4, 5].map((gameweek) =>
		RealMatch.create({ gameweek, startTime: day(gameweek * 5) }),
	);
	// The matches are on the 5th, 10th, 15th, 20th and 25th. The first comes before any price and
	// gives 0, so the second has nothing to be compared with.
	const prices = seasonPrices({ 6: 5, 11: 6, 21: 5.5 });
	expect(
		priceRows(matches, [], prices).map(({ seasonPrice, change }) => [
			seasonPrice,
			change,
		]),
	).toEqual([
		[0, none],
		[5, none],
		[6, "up"],
		[6, "same"],
		[5.5, "down"],
	]);
});
