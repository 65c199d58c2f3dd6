/*
 * Checks the plain functions on picks: the conditions of a ticket, the order of its ids and the
 * split of its cost.
 */
import { expect, test } from "vitest";
import type { Assertion } from "../../models/assertion";
import pickem from "../../services/pickem-calculation";
import { idsOf, type Picks, priceParts, validate } from "./picks";

/** So many picks in each row. */
const picksOf = (...sizes: number[]): Picks =>
	Object.fromEntries(
		sizes.map((size, row) => [row, Array(size).fill({}) as Assertion[]]),
	);

// One combination over three rows wants three singles. Sizes 2, 1, 1 thus have one half too many,
// 1, and one single too few, -1; a count that fits is true, not 0.
test.each<[string, number, number[], object]>([
	[
		"a half in place of a single",
		1,
		[2, 1, 1],
		{ all: true, rows: true, 3: true, 2: 1, 1: -1 },
	],
	[
		"what it takes",
		6,
		[3, 1, 2],
		{ all: true, rows: true, 3: true, 2: true, 1: true },
	],
	[
		"a row that was emptied",
		1,
		[1, 1, 0],
		{ all: false, rows: true, 3: true, 2: true, 1: -1 },
	],
	[
		"a row that nobody has touched",
		1,
		[1, 1],
		{ all: false, rows: false, 3: true, 2: true, 1: -1 },
	],
])("a ticket with %s", (_, points, sizes, expected) => {
	const wanted = pickem.pointsForecast(points, 3);
	expect(wanted && validate(picksOf(...sizes), 3, wanted)).toEqual(expected);
});

test("picks go out by row, and within one in the order picked", () => {
	const picks = { 12: [{ id: 5 }, { id: 4 }], 7: [{ id: 9 }], 9: [] };
	expect(idsOf(picks as never)).toEqual([9, 5, 4]);
});

// In the last case 0.875 becomes 0.88 and 0.125 becomes 0.13, so the total is a cent above the
// cost.
test.each([
	[16, 10, { buyIn: 14.4, rake: 1.6, total: 16 }],
	[16, 0, { buyIn: 16, rake: 0, total: 16 }],
	[1, 12.5, { buyIn: 0.88, rake: 0.13, total: 1.01 }],
])("a ticket for %s with %s %% rake", (cost, rake, parts) => {
	expect(priceParts(cost, rake)).toEqual(parts);
});
