/*
 * Checks who is called when listeners come and go, even in the middle of an emit. The methods of
 * the bus return it, so calls are chained.
 */
import { expect, test, vi } from "vitest";
import { emitter } from "./emitter";

test("off takes away the given listener alone, or all of a name", () => {
	const bus = emitter();
	const [a, b] = [vi.fn(), vi.fn()];
	// Listeners form a set: adding `a` twice still calls it once.
	bus.on("reload", a).on("reload", b).on("reload", a);
	bus.emit("reload", 1, 2).off("reload", a).emit("reload", 3);
	expect(a.mock.calls).toEqual([[1, 2]]);
	expect(b.mock.calls).toEqual([[1, 2], [3]]);
	expect(bus.has("reload")).toBe(true);
	bus.off("reload").emit("reload");
	expect(b).toHaveBeenCalledTimes(2);
	expect(bus.has("reload")).toBe(false);
});

test("a listener may take others off or put itself on again while it is called", () => {
	const bus = emitter();
	const later = vi.fn();
	// The emit goes through a copy of the listeners, so `again` isn't called a second time, and it
	// skips `later`, which has been taken off.
	const again = vi.fn(() => {
		bus.off("x", again).off("x", later).on("x", again);
	});
	bus.on("x", again).on("x", later).emit("x");
	expect(again).toHaveBeenCalledOnce();
	expect(later).not.toHaveBeenCalled();
});

test("an observer is unsubscribed without the others", () => {
	const bus = emitter();
	const observer = {
		heard: 0,
		next() {
			this.heard++;
		},
	};
	const other = vi.fn();
	const stop = bus.on("x", other).event("x")(observer);
	bus.emit("x");
	stop();
	bus.emit("x");
	expect(observer.heard).toBe(1);
	expect(other).toHaveBeenCalledTimes(2);
});
