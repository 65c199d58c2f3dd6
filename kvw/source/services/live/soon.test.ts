/*
 * Checks that news heard by several elements lead to one question each, all at the page's single
 * random moment, and that a hidden page holds them back until it is shown. Fake timers and a
 * stubbed `document` drive the clock and the visibility.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { ComponentElement } from "../../lib/component/element";
import { soon } from "./soon";

const page = Object.assign(new EventTarget(), { hidden: false });

function look(isLooking: boolean) {
	page.hidden = !isLooking;
	page.dispatchEvent(new Event("visibilitychange"));
}

/** An element's news, with what they make it ask, and its end. */
function element() {
	const ask = vi.fn();
	let leave = () => {};
	const host = {
		whileAttached(stop: () => void) {
			leave = stop;
		},
	};
	const hear = soon(host as unknown as ComponentElement, ask);
	return { ask, hear, leave: () => leave() };
}

beforeEach(() => {
	vi.stubGlobal("document", page);
	vi.useFakeTimers();
	return () => {
		vi.useRealTimers();
		vi.unstubAllGlobals();
		vi.restoreAllMocks();
	};
});

test.each([0.05, 0.5, 0.95])(
	"a page whose share is %d asks then, once for all news, and every element at the same moment",
	(share) => {
		vi.spyOn(Math, "random").mockReturnValue(share);
		const [one, other, gone] = [element(), element(), element()];
		for (const { hear } of [one, other, gone, one]) hear();
		gone.leave();
		// With a share of 0.05 the pause is 0.05 × 10 s = 500 ms: nothing is asked at 499 ms, and
		// the news heard there must not start the pause afresh.
		vi.advanceTimersByTime(share * 10_000 - 1);
		one.hear();
		expect(one.ask).not.toHaveBeenCalled();
		vi.advanceTimersByTime(1);
		vi.advanceTimersByTime(10_000);
		expect(one.ask).toHaveBeenCalledOnce();
		expect(other.ask).toHaveBeenCalledOnce();
		expect(gone.ask).not.toHaveBeenCalled();

		one.hear();
		vi.advanceTimersByTime(10_000);
		expect(one.ask).toHaveBeenCalledTimes(2);
	},
);

test("a hidden page asks when somebody looks, also when it was hidden meanwhile", () => {
	const { ask, hear } = element();
	look(false);
	hear();
	vi.advanceTimersByTime(60_000);
	expect(ask).not.toHaveBeenCalled();
	look(true);
	expect(ask).toHaveBeenCalledOnce();

	// The timer starts while the page shows and runs out while it is hidden, so the question has
	// to survive until the next `visibilitychange`.
	hear();
	look(false);
	vi.advanceTimersByTime(60_000);
	expect(ask).toHaveBeenCalledOnce();
	look(true);
	expect(ask).toHaveBeenCalledTimes(2);
});
