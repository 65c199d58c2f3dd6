/*
 * Checks how wildcards and the late entry round are fitted to the rounds that are left.
 */
import { expect, test } from "vitest";
import { lateRoundWithin, wildcardsWithin } from "./rounds";

// The "3" stays text because a row that fits is returned untouched. Where 4 is gone from 3, 5 and
// 7, it falls back to 3.
test.each<[string, [from: number | string, to: number][], number[], object[]]>([
	["stay where both rounds do", [["3", 5]], [3, 4, 5], [["3", 5]]],
	["end with the last round", [[3, 9]], [3, 4, 5], [[3, 5]]],
	["begin with the first one", [[1, 4]], [3, 4, 5], [[3, 4]]],
	["skip a round that is gone", [[4, 7]], [3, 5, 7], [[3, 7]]],
	["go with all of their rounds", [[7, 9]], [3, 4, 5], []],
	[
		"are fewer than the rounds",
		[
			[3, 4],
			[3, 4],
		],
		[3, 4],
		[[3, 4]],
	],
])("wildcards %s", (_, wildcards, rounds, left) => {
	const rows = wildcards.map(([fromGameweek, toGameweek]) => ({
		fromGameweek,
		toGameweek,
	}));
	const within = wildcardsWithin(rows, rounds);
	expect(
		within.map(({ fromGameweek, toGameweek }) => [fromGameweek, toGameweek]),
	).toEqual(left);
});

// Round 1 lies before all of them, so nothing is found and 0 results.
test.each([
	[4, 4],
	[9, 5],
	[1, 0],
	[0, 0],
])(
	"late entries up to round %d end with %d of the rounds 3 to 5",
	(round, last) => {
		expect(lateRoundWithin(round, [3, 4, 5])).toBe(last);
	},
);
