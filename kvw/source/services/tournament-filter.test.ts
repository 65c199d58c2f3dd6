/*
 * Checks how filter values are compared, reported against their defaults and watched for changes.
 * Fake timers drive the polling, and a bare event target takes the place of the page, so that a
 * test can send the events that trigger an early check. Stores are kept by name as long as the
 * module lives, so the tests use different names.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { equal, filter } from "./tournament-filter";

const page = new EventTarget();

beforeEach(() => {
	vi.useFakeTimers();
	vi.stubGlobal("addEventListener", page.addEventListener.bind(page));
	vi.stubGlobal("removeEventListener", page.removeEventListener.bind(page));
});
afterEach(() => void vi.useRealTimers());

test.each([
	[[1, 2], [1, 2], true],
	[[1, 2], [2, 1], false],
	[{ a: [{ b: 1 }] }, { a: [{ b: 1 }] }, true],
	[{ a: 1, b: undefined, c: null }, { a: 1 }, true],
	[0, false, false],
	[undefined, null, false],
	[Number.NaN, Number.NaN, false],
	["1", 1, false],
])("%j and %j: %s", (a, b, isEqual) => {
	expect(equal(a, b)).toBe(isEqual);
	expect(equal(b, a)).toBe(isEqual);
});

test("tells what differs from the defaults, whoever made the store", () => {
	const store = filter("params");
	expect(store.params).toEqual({});
	store.reset({ descending: false, tab: "admin_created" });
	expect(store.params).toEqual({ descending: false });
	// The new `entry_cost` array has the default's content and is left out. A deleted key isn't
	// reported either, because only keys present in the filter are compared.
	Object.assign(store.filter, { entry_cost: [0, 300], statuses: [] });
	delete store.filter.order;
	expect(store.params).toEqual({ descending: false, statuses: [] });

	const same = filter("params", { statuses: [], length: "multi" });
	expect(same).toBe(store);
	// New defaults leave the current values alone: `tab` and `page` now differ merely because
	// these defaults lack them.
	expect(store.params).toMatchObject({ tab: "admin_created", page: 0 });
	expect(store.params).not.toHaveProperty("statuses");
	expect(store.reset()).toEqual({ statuses: [], length: "multi" });
});

test("notices values that are changed in place, while somebody listens", () => {
	const store = filter("watched");
	const other = filter("another");
	const heard = vi.fn();
	const unheard = vi.fn();
	const subscription = store.subscribe(heard);
	other.subscribe(unheard);
	expect(heard).toHaveBeenCalledExactlyOnceWith(store);
	// The first check has no snapshot to compare with and so calls the subscribers once more. That
	// call is cleared away before counting begins.
	vi.advanceTimersByTime(250);
	for (const listener of [heard, unheard]) listener.mockClear();

	(store.filter.statuses as string[]).push("closed");
	vi.advanceTimersByTime(250);
	expect(heard).toHaveBeenCalledOnce();
	// A new array with equal content is no change, even over four checks.
	store.filter.entry_cost = [0, 300];
	vi.advanceTimersByTime(1000);
	expect(heard).toHaveBeenCalledOnce();
	store.filter.entry_cost = [10, 300];
	page.dispatchEvent(new Event("input"));
	expect(heard).toHaveBeenCalledTimes(2);
	expect(unheard).not.toHaveBeenCalled();

	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	heard.mockImplementationOnce(() => {
		throw new Error("broken");
	});
	expect(store.assign({ page: 3 })).toMatchObject({ page: 3 });
	// The snapshot is renewed before subscribers are called, so a throwing one isn't called again
	// for the same change.
	expect(warn).toHaveBeenCalledOnce();

	subscription.unsubscribe();
	// The timer that is left belongs to `other`; each store stops its own with its last
	// subscriber.
	expect(vi.getTimerCount()).toBe(1);
	store.filter.page = 4;
	page.dispatchEvent(new Event("touchstart"));
	expect(heard).toHaveBeenCalledTimes(3);
	store.subscribe(heard);
	expect(vi.getTimerCount()).toBe(2);
	expect(heard).toHaveBeenCalledTimes(4);
});
