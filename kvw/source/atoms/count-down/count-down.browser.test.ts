/*
 * Tests the figures that a count-down shows and the one interval that all of them share.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { frames, place } from "../../lib/testing";
import "./count-down";

// Only the interval and the date are faked; animation frames stay real, so rendering can go on.
beforeEach(
	() =>
		void vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "Date"] }),
);
afterEach(() => void vi.useRealTimers());

const shown = (element: Element) =>
	[...(element.shadowRoot?.querySelectorAll(".unit") ?? [])]
		.map((unit) => unit.textContent)
		.join(":");

// 90,061 s are one day, hour, minute and second. "soon" becomes NaN, which gets past the check for
// a time that is over and is shown as zeros.
test.each([
	[90_061_000, "01:01:01:01"],
	[100 * 86_400_000 + 5000, "100:00:00:05"],
	[-1, "00:00:00:00"],
	["soon", "00:00:00:00"],
])("%s ms left show as %s", async (left, text) => {
	const time = typeof left === "number" ? Date.now() + left : left;
	const element = await place(`<kv-count-down time="${time}"></kv-count-down>`);
	expect(shown(element)).toBe(text);
});

test("all count-downs tick together, with one timer", async () => {
	const time = Date.now() + 10_000;
	const box = await place(
		`<div>${`<kv-count-down time="${time}"></kv-count-down>`.repeat(3)}</div>`,
	);
	expect(vi.getTimerCount()).toBe(1);
	vi.advanceTimersByTime(1000);
	await frames();
	expect([...box.children].map(shown)).toEqual(Array(3).fill("00:00:00:09"));

	// The last count-down to leave has to clear the shared interval.
	box.remove();
	expect(vi.getTimerCount()).toBe(0);
});
