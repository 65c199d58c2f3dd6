/*
 * Tests how a buy-in is bounded and how the lines of a jackpot become shares.
 */
import { expect, test } from "vitest";
import { boundBuyIn, jackpotLimits } from "./terms";

test.each([
	[-5, 0, 50, 0],
	[1, 2, 50, 2],
	[60, 2, 50, 50],
	[12.3456, 0, 50, 12.35],
	[Number.NaN, 2, 50, 2],
])(
	"a buy-in of %d between %d and %d becomes %d",
	(typed, least, most, buyIn) => {
		expect(boundBuyIn(typed, least, most)).toBe(buyIn);
	},
);

test("the lines of a jackpot are sorted, and become shares by the number of right rows", () => {
	const prizes = [
		{ count: 3, percentage: 50 },
		{ count: 0, percentage: 10 },
		{ count: 2, percentage: 33.333 },
		{ count: 1, percentage: 20 },
		{ count: 1, percentage: 100 },
	];
	// Two lines ask for 1 right row: the later one wins, so 100% replaces 20%.
	expect(jackpotLimits(prizes)).toEqual({ 1: 1, 2: 0.33, 3: 0.5 });
	// The given array itself is sorted, and keeps its line for 0.
	expect(prizes.map(({ count }) => count)).toEqual([0, 1, 1, 2, 3]);
});
