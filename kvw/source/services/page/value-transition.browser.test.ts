/*
 * Plays the renderer for `valueTransition`: `draw` hands each new hook the one before, from which
 * it takes the previous value. Fake timers then drive the count, the start of the fading and the
 * removal of the copy. A browser set to reduced motion would fail here, since it gets no copy.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type ColorMode, valueTransition } from "./value-transition";

/**
 * The source has these colours in hex; a style read back from the browser gives them as rgb.
 */
const GREEN = "rgb(113, 189, 79)";
const RED = "rgb(231, 76, 60)";

let element: HTMLElement;
let hook: ReturnType<typeof valueTransition> | undefined;

/** Draws a value as the renderer does, with the hook of the draw before. */
function draw(...values: Parameters<typeof valueTransition>) {
	const next = valueTransition(...values);
	next.hook(element, "valueTransition", hook);
	hook = next;
}

/**
 * The copy is appended after the number's text node, so the first child is the number alone.
 */
const text = () => element.firstChild?.textContent;
const copy = () => element.querySelector("div");

beforeEach(() => {
	vi.useFakeTimers();
	element = document.body.appendChild(document.createElement("b"));
	hook = undefined;
});
afterEach(() => vi.useRealTimers());

test("the first value stands still, a change shows at once with a copy that goes after a second", () => {
	draw(0);
	expect(element.innerHTML).toBe("0");
	draw(5);
	expect([text(), copy()?.textContent]).toEqual(["5", "5"]);
	// An equal value returns early from `hook` and must leave the running copy alone.
	draw(5);
	vi.advanceTimersByTime(1);
	expect(copy()?.style).toMatchObject({ transform: "scale(4)", opacity: "0" });
	vi.advanceTimersByTime(1000);
	expect(element.innerHTML).toBe("5");
});

test("of changes in a row only the last one has a copy, which stays its full second", () => {
	draw(0);
	draw(5);
	vi.advanceTimersByTime(600);
	draw(8);
	expect(element.querySelectorAll("div")).toHaveLength(1);
	// Now 1200 ms in, the first copy's timer has fired at 1000. It removes only its own, already
	// replaced copy; that of 8 is 600 ms old.
	vi.advanceTimersByTime(600);
	expect([text(), copy()?.textContent]).toEqual(["8", "8"]);
	vi.advanceTimersByTime(400);
	expect(element.innerHTML).toBe("8");
});

test.each<[unknown, unknown, ColorMode | undefined, string]>([
	[3, 7, undefined, GREEN],
	[7, 3, undefined, RED],
	[7, 3, "pos", GREEN],
	[3, 7, "neg", RED],
	[3, 7, "mono", ""],
	["12", "—", undefined, ""],
])(
	"from %j to %j with mode %j the copy's colour is %j",
	(before, now, mode, color) => {
		draw(before as string);
		draw(now as string, mode);
		expect(copy()?.style.color).toBe(color);
	},
);

test("an interpolated rise counts up, a fall doesn't", () => {
	draw(100);
	draw(600, undefined, true);
	// The step is 500 / 50 = 10, with a tick every 10 ms: 100, 110, 120.
	vi.advanceTimersByTime(30);
	expect([text(), copy()]).toEqual(["120", null]);
	vi.advanceTimersByTime(500);
	expect([text(), copy()?.textContent]).toEqual(["600", "600"]);
	draw(10, undefined, true);
	// 600 is not below 10, so the first tick ends the count and shows the value.
	vi.advanceTimersByTime(10);
	expect(text()).toBe("10");
});
