import { expect, test } from "vitest";
import { shownLine, storedLine } from "./line";

test.each([
	// typed, stored, read
	[2.5, 3, 2.5],
	[0.5, 1, 0.5],
	[-0.5, 0, -0.5],
	[-1.5, -1, -1.5],
	[-2.5, -2, -2.5],
	// Between two results there is one line, and a whole number is a result.
	[3, 3, 2.5],
	[0, 0, -0.5],
	[-1, -1, -1.5],
	[-2, -2, -2.5],
	[2.4, 2, 1.5],
	[0.25, 0, -0.5],
	[-0.25, 0, -0.5],
	[-0.75, 0, -0.5],
	[-1.25, -1, -1.5],
	// Sports that count points in tenths and quarters.
	[2.55, 26, 2.55, 10],
	[-2.55, -25, -2.55, 10],
	[10.1, 40, 9.875, 4],
	[32.375, 130, 32.375, 4],
])("%s is stored as %s and read as %s", (typed, stored, read, factor = 1) => {
	expect(storedLine(typed, factor)).toBe(stored);
	expect(shownLine(stored, factor)).toBe(read);
	// Whatever is read can be typed again.
	expect(storedLine(read, factor)).toBe(stored);
});
