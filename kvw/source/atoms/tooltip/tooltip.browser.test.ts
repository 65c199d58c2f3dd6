/*
 * Opens tooltips near the edges of a 1100 by 600 window and measures that the bubble is wholly
 * visible, on the expected side, with its arrow at the sign's middle.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { frames, isInView, place } from "../../lib/testing";
import "./tooltip";

const long = "What the house keeps of each buy-in. ".repeat(12);

test.each([
	["left:20px;top:300px", "short", "above"],
	["left:20px;top:300px", long, "above"],
	["right:20px;top:300px", long, "above"],
	["right:20px;top:0", "Top right", "below"],
	["left:400px;bottom:0", long, "above"],
])("a tip at %s shows all of %j %s", async (position, text, side) => {
	await page.viewport(1100, 600);
	const tip = await place(
		`<kv-tooltip text="${text}" style="position:fixed;${position}">?</kv-tooltip>`,
	);
	// With its own typeface the sign is wider.
	await document.fonts.ready;
	// A made-up event opens the bubble without a real pointer; the frames let it be drawn and
	// shifted before it is measured.
	tip.dispatchEvent(new PointerEvent("pointerenter"));
	await frames();
	const bubble = tip.shadowRoot?.querySelector(".tooltip");
	const arrow = bubble?.querySelector(".arrow")?.getBoundingClientRect();
	expect(isInView(bubble)).toBe(true);
	const { bottom, left, right, top } = tip.getBoundingClientRect();
	const box = bubble?.getBoundingClientRect();
	if (side === "above") expect(box?.bottom).toBeLessThanOrEqual(top);
	else expect(box?.top).toBeGreaterThanOrEqual(bottom);
	// With 0 digits, `toBeCloseTo` accepts less than half a pixel of difference.
	expect((arrow?.left ?? 0) + 5).toBeCloseTo((left + right) / 2, 0);
});
