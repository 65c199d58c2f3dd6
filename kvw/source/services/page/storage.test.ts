/*
 * Checks that `localStore` still serves a value that the browser refuses. `browserWith` puts a
 * fake `localStorage` on the global object and returns the map behind it, so a test can write
 * there as another tab would. The store is one object for all these tests, so it is emptied after
 * each.
 */
import { afterEach, expect, test } from "vitest";
import { localStore } from "./storage";

/** A browser's storage with room for so many characters; a negative number refuses every look at it. */
function browserWith(room: number): Map<string, string> {
	const kept = new Map<string, string>();
	const storage = {
		getItem: (key: string) => kept.get(key) ?? null,
		setItem(key: string, value: string) {
			if (value.length > room) throw new DOMException("", "QuotaExceededError");
			kept.set(key, value);
		},
		removeItem: (key: string) => kept.delete(key),
		clear: () => kept.clear(),
	};
	// Without `configurable`, `afterEach` couldn't delete the property and the next test couldn't
	// define its own.
	Object.defineProperty(globalThis, "localStorage", {
		configurable: true,
		get() {
			if (room < 0) throw new DOMException("", "SecurityError");
			return storage;
		},
	});
	return kept;
}

afterEach(() => {
	localStore.clear();
	Reflect.deleteProperty(globalThis, "localStorage");
});

test.each([
	["keeps no site data", -1],
	["is full", 3],
])("a browser that %s still has the value until a reload", (_, room) => {
	const kept = browserWith(room);
	// With room for 3, the 10 characters below are refused. The store must then remove "old", or
	// `getItem`, which asks the browser first, would return it.
	kept.set("token", "old");
	localStore.setItem("token", "a long one");
	expect(localStore.getItem("token")).toBe("a long one");
	expect(localStore.outlastsPage("token")).toBe(false);
	localStore.removeItem("token");
	expect(localStore.getItem("token")).toBe(null);
});

test("what another tab stores later wins over what the browser didn't take", () => {
	const kept = browserWith(3);
	localStore.setItem("token", "a long one");
	kept.set("token", "new");
	expect(localStore.getItem("token")).toBe("new");
	expect(localStore.outlastsPage("token")).toBe(true);
});
