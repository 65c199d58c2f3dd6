import { expect, test } from "vitest";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { type PlayerRow, withoutPlayer, withPlayer } from "./rows";

/** One player in one match for each letter. */
const entries = Object.fromEntries(
	[..."ABCDEF"].map((name) => [name, { name }]),
) as unknown as Record<string, RealPlayerMatchStat>;
const entry = (name: string) => entries[name] as RealPlayerMatchStat;
const written = (rows: readonly PlayerRow[]) =>
	rows.map((row) => row.map((one) => Reflect.get(one, "name")).join(""));

// A small letter takes its player out of the first row that has him.
test.each([
	["ABCD", 3, ["ABC", "D"]],
	["ABCD", 2, ["AB", "CD"]],
	["AAB", 3, ["AB"]],
	["ABCA", 3, ["ABC", "A"]],
	["ABCDbE", 3, ["ACE", "D"]],
	["ABCDabcE", 3, ["E", "D"]],
])("%s in rows of %i", (choices, size, expected) => {
	let rows: readonly PlayerRow[] = [];
	for (const letter of choices) {
		const player = entry(letter.toUpperCase());
		const row = rows.find((one) => one.includes(player));
		rows =
			letter < "a" || !row
				? withPlayer(rows, player, size)
				: withoutPlayer(rows, row, player);
	}
	expect(written(rows)).toEqual(expected);
});
