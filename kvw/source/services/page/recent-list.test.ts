/*
 * Two lists with one key act as two tabs that share the browser's storage.
 */
import { afterEach, expect, test, vi } from "vitest";
import { RecentList } from "./recent-list";

afterEach(() => {
	vi.useRealTimers();
});

test("other pages know something for an hour, and the one that waits for it until it removes it", () => {
	const open = () => new RecentList<{ id: number }>("test");
	const page = open();
	const item = { id: 1 };
	page.put(item, () => false);
	const next = open();
	expect(next.items).toEqual([item]);
	next.remove(() => true);
	// The other list has emptied the storage, but this one still holds its own copy.
	expect(page.items).toEqual([item]);

	page.put(item, ({ id }) => id === 1);
	// After 61 minutes the stored entry is past its hour.
	vi.useFakeTimers({ now: Date.now() + 61 * 60 * 1000 });
	expect(open().items).toEqual([]);
	page.remove(() => true);
	expect(page.items).toEqual([]);
});
