/*
 * Checks the two price lookups against one shared pair of price lists, which hold prices of a
 * league and a cup for the same player. Each row of the table describes a match by season, round
 * and day of January, and expects one price from each lookup, or 0 where nothing fits.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { GameweekPrice, RealMatch, SeasonPrice } from "../../models";
import { roundPriceAt, seasonPriceAt } from "./player-prices";

const LEAGUE = 1;
const CUP = 2;

const match = (seasonId: number, gameweek: number, startTime: string) =>
	RealMatch.create({ seasonId, gameweek, startTime });

/**
 * Round 3 occurs in both seasons, so the round alone does not decide. One entry has strings, yet
 * numbers are expected.
 */
const roundPrices = GameweekPrice.create([
	{ id: 1, seasonId: CUP, gameweek: 3, price: 4 },
	{ id: 2, seasonId: LEAGUE, gameweek: "3", price: "7.5" },
]);
/**
 * On day 15 the league's price of 20 January is still to come, so 8 counts; on day 25 both are
 * known and the newer 8.5 wins.
 */
const seasonPrices = SeasonPrice.create([
	{ id: 1, seasonId: LEAGUE, price: "8.5", createdAt: "2027-01-20T00:00:00Z" },
	{ id: 2, seasonId: LEAGUE, price: 8, createdAt: "2027-01-01T00:00:00Z" },
	{ id: 3, seasonId: CUP, price: 5, createdAt: "2027-01-10T00:00:00Z" },
]);

test.each([
	["the round's price, and the newest of the season", LEAGUE, 3, 25, 7.5, 8.5],
	["no price that came later, or in another season", LEAGUE, 4, 15, 0, 8],
	["those of the other season", CUP, 3, 15, 4, 5],
	["none before the first", CUP, 1, 5, 0, 0],
])("%s", (_, seasonId, round, day, roundPrice, seasonPrice) => {
	const played = match(
		seasonId,
		round,
		`2027-01-${String(day).padStart(2, "0")}T15:00:00Z`,
	);
	expect(roundPriceAt(roundPrices, played)).toBe(roundPrice);
	expect(seasonPriceAt(seasonPrices, played)).toBe(seasonPrice);
});
