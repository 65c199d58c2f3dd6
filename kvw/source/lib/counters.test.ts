/*
 * Checks that keys count by their text and that a lookup tolerates a missing path.
 */
import { expect, test, vi } from "vitest";
import { decrement, deepAccess, increment } from "./counters";

test("counters at a path", () => {
	const counts = {};
	// Its text equals that of the number 7, so both raise one counter: 1, then 2.
	const team = { toString: () => "7" };
	increment(counts, ["addedRealTeams", team]);
	expect(increment(counts, ["addedRealTeams", 7])).toBe(2);
	expect(counts).toEqual({ addedRealTeams: { 7: 2 } });
	expect(decrement(counts, ["addedRealTeams", 7])).toBe(1);

	const isMaxed = vi.fn((teams, key) => teams[key] === 1);
	expect(deepAccess(counts, ["addedRealTeams", team], isMaxed)).toBe(true);
	expect(deepAccess(counts, ["addedRealPlayers", 3], isMaxed)).toBeUndefined();
	expect(isMaxed).toHaveBeenCalledOnce();
});
