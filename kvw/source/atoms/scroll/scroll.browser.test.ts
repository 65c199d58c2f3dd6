/*
 * Checks `i-scroll` in a real browser: its attributes, its lifetime, movements asked for through
 * `iscroll`, its use by mouse and wheel, and its accessibility. The helper `listen` gathers
 * notices, and tests wait for frames or poll where a notice comes later than the call that caused
 * it. Positions are those of `Scroller`, negative further on: ten cells of 100 px in a box of 300
 * px end at 300 - 1000 = -700.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { expectAccessible, frames, place } from "../../lib/testing";
import emitter from "../../services/emitter";
import type { Scroll, Scroller } from "./scroll";
import "./scroll";

const cells =
	`<button style="display:block;width:100px;height:100px">Round</button>`.repeat(
		10,
	);

/** A scroller of ten cells of 100 px in a window of 300 px. */
const scroll = (attributes: string) =>
	place<Scroll>(
		`<i-scroll ${attributes} style="width:300px;height:300px">${cells}</i-scroll>`,
	);

const scrollerOf = (element: Scroll) => element.iscroll as Scroller;

/** The notices of an element, in order. */
function listen(element: Element): string[] {
	// The list goes on growing after it was returned, so a test can await its contents or empty it
	// with `splice(0)`.
	const heard: string[] = [];
	for (const name of ["scrollStart", "scrollEnd", "click"])
		element.addEventListener(name, () => heard.push(name));
	return heard;
}

function countReady() {
	const ready = vi.fn();
	emitter.on("iScrollReady", ready);
	// The emitter is shared by the whole module, so a listener left behind would outlive its test.
	onTestFinished(() => void emitter.off("iScrollReady", ready));
	return ready;
}

// The columns are the attributes, the expected selector of stops, whether the element passes on
// notices, and whether the content moves sideways. `snap` counts only for a horizontal scroller,
// so the second row has no stops.
test.each([
	["", undefined, false, false],
	[`direction="vertical" snap="true"`, undefined, true, false],
	[`direction="horizontal"`, undefined, true, true],
	[`direction="horizontal" snap="true"`, "*", true, true],
	[`direction="horizontal" snap=".now"`, ".now", true, true],
	[`direction="carousel"`, "*", true, true],
])("%s", async (attributes, stops, hasNotices, isHorizontal) => {
	const element = await scroll(attributes);
	const heard = listen(element);
	const iscroll = scrollerOf(element);
	expect(element.stops).toBe(stops);
	expect(iscroll.maxScrollX < 0).toBe(isHorizontal);
	// Both axes are asked to move by -50. The range of the unused one is 0 to 0, so clamping holds
	// it there.
	iscroll.scrollBy(-50, -50);
	expect([iscroll.x, iscroll.y]).toEqual(isHorizontal ? [-50, 0] : [0, -50]);
	await frames();
	// Where the content has stops, the browser then moves it to the nearest.
	expect(heard.slice(0, 1)).toEqual(hasNotices ? ["scrollEnd"] : []);
});

test("a scroller stands from the first attachment on, apart from when it is disabled", async () => {
	const ready = countReady();
	const element = await scroll("disabled");
	// Without a scroller this returns at once and must not throw.
	element.scrollToNode(element.lastElementChild);
	expect([element.iscroll, ready.mock.calls.length]).toEqual([undefined, 0]);

	element.disabled = false;
	await frames();
	const { iscroll, parentNode } = element;
	iscroll?.scrollTo(0, -200);
	// Leaving the tree makes the browser forget the scroll offset; on return `comeBack` restores
	// -200 from what the scroller remembers.
	element.remove();
	parentNode?.append(element);
	await frames();
	expect(element.iscroll).toBe(iscroll);
	expect(iscroll?.y).toBe(-200);
	expect(ready).toHaveBeenCalledOnce();

	// Disabling destroys the scroller, so enabling builds a new one and gives the second notice.
	element.disabled = true;
	await frames();
	element.disabled = false;
	await frames();
	expect(element.iscroll).not.toBe(iscroll);
	expect(ready).toHaveBeenCalledTimes(2);
});

// The fifth cell begins at -400. Centring gives an offset of (100 - 300) / 2 = -100, which is
// subtracted: -400 + 100 = -300. Without a direction the wish to centre has no effect.
test.each([
	["horizontal", true, -300],
	["horizontal", false, -400],
	["vertical", true, -300],
	["", true, -400],
])(
	"to the fifth cell with the direction %j, centred: %s",
	async (direction, isCentred, position) => {
		const element = await scroll(`direction="${direction}"`);
		element.scrollToNode(element.children[4], isCentred, 50);
		const { iscroll } = element;
		// The axis that stands still is at 0, so the sum is the position on the other.
		await vi.waitFor(() =>
			expect((iscroll?.x ?? 0) + (iscroll?.y ?? 0)).toBe(position),
		);
	},
);

test("every movement asked for ends with one notice, also where nothing moves", async () => {
	const element = await scroll(`direction="horizontal"`);
	const heard = listen(element);
	const iscroll = scrollerOf(element);
	iscroll.scrollTo(0, 0, 30);
	await vi.waitFor(() => expect(heard).toEqual(["scrollEnd"]));
	iscroll.scrollTo(-200, 0, 30);
	// Replaces the movement to -200, which is stopped without a notice of its own. The target is
	// clamped to the end at -700.
	iscroll.scrollTo(-5000, 0, 30);
	await vi.waitFor(() => expect(heard).toHaveLength(2));
	expect(iscroll.x).toBe(iscroll.maxScrollX);
	// Gives a surplus notice time to show up.
	await frames(4);
	expect(heard).toEqual(["scrollEnd", "scrollEnd"]);
});

test("a scroll by the user ends a movement under way, and tells of its start and end", async () => {
	const element = await scroll(`direction="horizontal"`);
	const heard = listen(element);
	const iscroll = scrollerOf(element);
	const wrapper = element.shadowRoot?.querySelector(".scroll-wrapper");
	iscroll.scrollTo(-700, 0, 5000);
	await frames(4);
	// Moves the box behind the scroller's back. It finds the content elsewhere than it last put
	// it, takes that for the user, and finishes its own movement first, hence `scrollEnd` before
	// `scrollStart`.
	wrapper?.scrollTo({ left: 500 });
	await vi.waitFor(() =>
		expect(heard).toEqual(["scrollEnd", "scrollStart", "scrollEnd"]),
	);
	expect(iscroll.x).toBe(-500);
});

test("a node added anywhere in the content measures it again", async () => {
	const element = await scroll(`direction="horizontal" snap="true"`);
	const iscroll = scrollerOf(element);
	const refreshed = vi.fn();
	iscroll.on("refresh", refreshed);
	// The nodes go into a cell and not into the element itself, so the slot sees no change; the
	// observer does, as it watches the whole subtree.
	element.firstElementChild?.append("!", document.createElement("i"));
	await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce());
});

/**
 * Bubbling carries the events to the wrapper and on to the window, where a drag listens;
 * `cancelable` makes `preventDefault` count.
 */
const mouse = (type: string, target: EventTarget, x: number, y = 50) =>
	target.dispatchEvent(
		new MouseEvent(type, {
			bubbles: true,
			cancelable: true,
			composed: true,
			clientX: x,
			clientY: y,
		}),
	);

test("a dragged mouse moves the content and presses nothing", async () => {
	const element = await scroll(`direction="horizontal"`);
	const heard = listen(element);
	const cell = element.children[2] as HTMLElement;
	mouse("mousedown", cell, 250);
	// A way of 3 px stays below the threshold of 6, so the press remains a click.
	mouse("mousemove", cell, 247);
	mouse("mouseup", cell, 247);
	mouse("click", cell, 247);
	expect(heard.splice(0)).toEqual(["click"]);

	mouse("mousedown", cell, 250);
	mouse("mousemove", cell, 150);
	expect(scrollerOf(element).x).toBe(-100);
	mouse("mouseup", cell, 150);
	// The click right after the release is stopped at the window, before it reaches the cell.
	// During the wait that listener is removed again, so the last click is heard.
	mouse("click", cell, 150);
	await vi.waitFor(() => expect(heard).toEqual(["scrollStart", "scrollEnd"]));
	mouse("click", cell, 150);
	expect(heard).toContain("click");
});

test("a mouse that someone else uses, or that moves across, leaves the content alone", async () => {
	const element = await scroll(`direction="horizontal"`);
	const cell = element.children[0] as HTMLElement;
	mouse("mousedown", cell, 250, 10);
	// With 10 px to the left and 40 px down the movement goes across. The drag is given up for
	// good, so the next move, 100 px to the left, counts for nothing.
	mouse("mousemove", cell, 240, 50);
	mouse("mousemove", cell, 150, 50);
	expect(scrollerOf(element).x).toBe(0);

	// The cell hears the move before the window does, where the drag then finds it prevented and
	// gives up.
	const prevent = (event: Event) => event.preventDefault();
	cell.addEventListener("mousemove", prevent);
	mouse("mousedown", cell, 250);
	mouse("mousemove", cell, 150);
	expect(scrollerOf(element).x).toBe(0);
});

test("the wheel moves a strip until its end, and the page from there on", async () => {
	const element = await scroll(`direction="horizontal"`);
	const heard = listen(element);
	// `dispatchEvent` returns false for a prevented event, so the result says whether the strip
	// took the wheel.
	const turn = (deltaY: number) =>
		!element.firstElementChild?.dispatchEvent(
			new WheelEvent("wheel", { bubbles: true, cancelable: true, deltaY }),
		);
	// At the start, turning back is left to the page. Then 600 leads to -600, the next is clamped
	// to -700, and the last finds the end reached.
	expect([turn(-100), turn(600), turn(600), turn(600)]).toEqual([
		false,
		true,
		true,
		false,
	]);
	// The turns follow each other within the wheel's pause, so they form one movement with a
	// single start and end.
	await vi.waitFor(() => expect(heard).toEqual(["scrollStart", "scrollEnd"]));
	element.native = true;
	await frames();
	// From the end the strip could move back, so it is `native` that leaves this turn to the page.
	expect(turn(-100)).toBe(false);
});

test("what it scrolls can be reached by keyboard", async () => {
	await expectAccessible(await scroll(`direction="vertical"`));
	// Here the content has nothing to focus, unlike the buttons above, so the wrapper itself takes
	// the tab stop.
	await expectAccessible(
		await place(
			`<i-scroll style="height:100px">${"<p>Row</p>".repeat(50)}</i-scroll>`,
		),
	);
});
