/*
 * Checks the ticket arithmetic both ways, from a split to its combinations and back, and then the
 * random tickets drawn for a split.
 */
import { expect, test } from "vitest";
import pickem from "./pickem-calculation";

test("a ticket covers every combination of its picks", () => {
	expect(pickem.totalPoints(2, 1, 1)).toBe(6);
	expect(pickem.totalPoints(12, 0, 0)).toBe(1);
});

test("the sizes on offer are those that the rows allow", () => {
	expect(pickem.optionsList(1)).toEqual([1, 2, 3]);
	expect(pickem.optionsList(3)).toEqual([1, 2, 3, 4, 6, 8, 9, 12, 18, 27]);
	const sizes = pickem.optionsList(12);
	// Twelve rows have 13 * 14 / 2 = 91 splits, and no two give the same product of twos and
	// threes.
	expect(sizes).toHaveLength(91);
	expect(sizes.at(-1)).toBe(3 ** 12);
	expect(sizes).toContain(2 ** 12);
});

// 12 is 2 * 2 * 3, so it needs at least three rows, and further ones stay single. 5 has no such
// factors.
test.each([
	[12, 5, { 1: 2, 2: 2, 3: 1 }],
	["18", 4, { 1: 1, 2: 1, 3: 2 }],
	[1, 3, { 1: 3, 2: 0, 3: 0 }],
	[12, 2, undefined],
	[5, 4, undefined],
	[24, 3, undefined],
	[12, undefined, undefined],
])("%j combinations over %j rows split into %j", (points, rows, split) => {
	expect(pickem.pointsForecast(points, rows)).toEqual(split);
});

test("every size on offer has its split", () => {
	for (const size of pickem.optionsList(12)) {
		const split = pickem.pointsForecast(size, 12);
		expect(split && pickem.totalPoints(split[1], split[2], split[3])).toBe(
			size,
		);
	}
});

test("a random ticket keeps to its split, and any row may be the full one", () => {
	const choices = ["home", "draw", "away"];
	const rows = [11, 12, 13, 14, 15].map((id) => ({ id, assertions: choices }));
	const fullRows = new Set<string>();
	// A ticket has just one full row, so it takes many draws to see each of the five in that
	// place.
	for (let ticket = 0; ticket < 300; ticket++) {
		const picks = pickem.autocomplete(rows, { 1: 2, 2: 2, 3: 1 });
		const sizes = Object.values(picks).map((picked) => new Set(picked).size);
		expect(sizes.sort()).toEqual([1, 1, 2, 2, 3]);
		for (const [id, picked] of Object.entries(picks)) {
			if (picked.length === 3) fullRows.add(id);
		}
	}
	expect(fullRows.size).toBe(rows.length);
	expect(pickem.autocomplete(rows, undefined)).toEqual({});
});
