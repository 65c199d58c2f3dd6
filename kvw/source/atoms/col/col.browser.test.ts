/*
 * Tests that a cell shows its column's title up to a width of 736 px, unless `hide-label` is set.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { place } from "../../lib/testing";
import "./col";

test.each([
	[736, `<kv-col header="Prize">₹ 50</kv-col>`, `"Prize"`],
	[736, `<kv-col header="Prize" class="hide-label">₹ 50</kv-col>`, "none"],
	[737, `<kv-col header="Prize">₹ 50</kv-col>`, "none"],
])("at %i px %s is labelled %s", async (width, markup, label) => {
	await page.viewport(width, 600);
	const cell = await place(markup);
	// The computed `content` keeps its quotation marks, so the expected title has them too.
	expect(getComputedStyle(cell, "::before").content).toBe(label);
});
