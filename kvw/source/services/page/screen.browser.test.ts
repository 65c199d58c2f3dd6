/*
 * Checks how the width of a window sorts it into a size, and that observers hear of resizing only
 * after a pause.
 */
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import screen from "./screen";

afterEach(() => vi.useRealTimers());

// The limits belong to the smaller size: 1024 is still a tablet, 800 still mobile.
test.each([
	[1025, "desktop"],
	[1024, "tablet"],
	[801, "tablet"],
	[800, "mobile"],
	[375, "mobile"],
])("a window of %d px is %s", async (width, size) => {
	await page.viewport(width, 600);
	expect(screen.size).toBe(size);
	expect(screen.isDevice).toBe(size !== "desktop");
	expect([screen.isTablet, screen.isMobile]).toEqual([
		size === "tablet",
		size === "mobile",
	]);
});

test("an observer hears of a burst of resizing once, after it", () => {
	vi.useFakeTimers();
	const [kept, stopped] = [vi.fn(), vi.fn()];
	const stop = screen.observe(kept);
	const stopEarly = screen.observe(stopped);
	for (let count = 0; count < 10; count++) {
		dispatchEvent(new Event("resize"));
		vi.advanceTimersByTime(10);
	}
	stopEarly();
	// 10 ms have passed since the last event, so this makes 249, and one more reaches the 250 at
	// which the observer is called.
	vi.advanceTimersByTime(239);
	expect(kept).not.toHaveBeenCalled();
	vi.advanceTimersByTime(1);
	expect(kept.mock.calls).toEqual([[screen]]);
	expect(stopped).not.toHaveBeenCalled();
	stop();
});
