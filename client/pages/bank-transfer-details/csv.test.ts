/*
 * Checks which values get an apostrophe, quotes or both; a number such as -20.5 keeps its sign,
 * while the text "-2+3" is marked as text.
 */
import { expect, test } from "vitest";
import { csv } from "./csv";

test.each([
	["1 Quay Street, Oslo", '"1 Quay Street, Oslo"'],
	['The "old" bank', '"The ""old"" bank"'],
	["two\nlines", '"two\nlines"'],
	["=1+1", "'=1+1"],
	[" @SUM(A1)", "' @SUM(A1)"],
	['-2+3,"x"', `"'-2+3,""x"""`],
	["＝1＋1", "'＝1＋1"],
	["－2", "'－2"],
	[-20.5, "-20.5"],
	[0, "0"],
	[null, ""],
	[undefined, ""],
])("a spreadsheet reads %j as it stands", (value, written) => {
	expect(csv([["name"], ["a", value]])).toBe(`"sep=,"\nname\na,${written}`);
});
