/*
 * Runs the guided tour in a browser against a small page and judges it by the guide box, the
 * overlay, the stored record and the clicks that reach the document. A test may write a record
 * first; opening the page then runs the tour from its `attached` hook, and events, keys, clicks or
 * the controls drive it on. The stored record, the config flag and the emitter outlive a test, so
 * the hooks set them up and wind them down around it.
 */
import "../../lib/model/testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import guides from "../../../../sandbox/texts/en/guides_kelvane.json";
import { Component, ComponentElement, factory } from "../../lib/component";
import { frames, place, useTexts } from "../../lib/testing";
import { config } from "../config";
import emitter from "../emitter";
import type { TourStep } from "./progress";

// The guide box takes its texts from the brand that is there when its class is defined.
config.whiteLabel = "kelvane";
/**
 * Loaded at run time, since a static import would be evaluated before the assignment above.
 */
const { default: Walkthrough, walkthrough } = await import(".");

/**
 * Patterns are regular expressions, so a single dot fits whatever address the test runs at.
 */
const here = ".";
const nowhere = "/no-such-page";
const texts = { titleStep: "title_0", message: "message_0" };
const steps: TourStep[] = [
	{ ...texts, stepNumber: 0, patternURL: here, element: "center" },
	{
		...texts,
		stepNumber: 1,
		patternURL: here,
		element: ".covered",
		isCovered: true,
	},
	{
		...texts,
		stepNumber: 2,
		patternURL: here,
		element: ".play",
		buttons: [{ href: "prev" }],
		isCovered: true,
		isClickable: true,
	},
	{ ...texts, stepNumber: 3, patternURL: nowhere, element: "center" },
	{ ...texts, stepNumber: 4, patternURL: here, element: ".huge" },
];

/**
 * Listens at the document, so it counts only clicks whose propagation nothing has stopped.
 */
const pressed = vi.fn();

@Component("test")
@Walkthrough(steps)
class TourPage extends ComponentElement {
	declare runTour: () => boolean;
	override attached() {
		this.runTour();
	}
}
const tourPage = factory(TourPage);

const guide = () => document.querySelector("kv-guide");
const progress = () => localStorage.getItem("walkthrough");
/**
 * Keeps the key order in which the record is written back, because tests compare the raw string.
 */
const at = (stepIndex: number, status = "in-progress") =>
	localStorage.setItem("walkthrough", JSON.stringify({ status, stepIndex }));
const find = (selector: string) =>
	document.querySelector(selector) as HTMLElement;

/** Opens a page on which the tour runs. */
async function open() {
	await place(`<main>
		<p class="covered">A row</p><button class="play">Play</button>
		<p class="huge" style="height: 2000px">Much</p></main>`);
	document.body.append(tourPage());
	// The box gets its class, and the page its overlay, only after a ResizeObserver has reported
	// the box as drawn.
	await frames(4);
}

beforeEach(async () => {
	config.walkthrough = true;
	localStorage.removeItem("walkthrough");
	pressed.mockClear();
	await page.viewport(1280, 800);
	await useTexts({ guides_kelvane: guides });
	document.addEventListener("click", pressed);
});

afterEach(() => {
	// Comes before the flag goes off: without the flag, `pause()` returns before it clears
	// anything.
	emitter.emit("walkthrough:stop");
	document.removeEventListener("click", pressed);
	config.walkthrough = false;
});

// An unreadable record counts as none, so the tour restarts at step 0. The 2000px element leaves
// no place beside it in an 800px window, and the box falls back to "center".
test.each([
	["nothing stored", null, "center"],
	["a record that can't be read", "{", "center"],
	["a tour that was closed", `{"status":"stop"}`, undefined],
	["one that is over", `{"status":"finished","stepIndex":5}`, undefined],
	[
		"a step of another page",
		`{"status":"in-progress","stepIndex":3}`,
		undefined,
	],
	[
		"a step without room beside it",
		`{"status":"in-progress","stepIndex":4}`,
		"center",
	],
])("%s", async (_, stored, expected) => {
	if (stored) localStorage.setItem("walkthrough", stored);
	await open();
	expect(guide()?.className).toBe(expected);
	expect(document.querySelectorAll(".overlay")).toHaveLength(expected ? 1 : 0);
	if (!expected) expect(progress()).toBe(stored);
});

test("it is for wide screens alone", async () => {
	await page.viewport(1024, 800);
	await open();
	// `run()` gives up before it touches the store, so not even a first visit is recorded.
	expect([guide(), progress()]).toEqual([null, null]);
});

test("a step stands still while its page runs the tour again", async () => {
	at(1);
	await open();
	const [box, top] = [guide(), guide()?.style.top];
	// Step and element are unchanged, so `run()` returns before `clear()` and the box survives.
	for (const _ of [1, 2, 3]) emitter.emit("walkthrough:run");
	await frames(2);
	expect(guide()).toBe(box);
	expect(guide()?.style.top).toBe(top);
	// Another element in its place is another thing to look at.
	find(".covered").replaceWith(find(".covered").cloneNode(true));
	// The clone matches the selector, but `isShown` compares elements by identity, so the step is
	// rendered anew.
	emitter.emit("walkthrough:run");
	expect(guide()).not.toBe(box);
	expect(find(".covered").style.zIndex).toBe("7000");
});

test("what is only to be looked at takes no press until the step is gone", async () => {
	at(1);
	await open();
	const element = find(".covered");
	// The last child is the catcher laid over the element. Its listener stays after the first
	// click, hence two presses.
	for (const _ of [1, 2]) (element.lastElementChild as HTMLElement).click();
	expect(pressed).not.toHaveBeenCalled();
	await userEvent.keyboard("{Escape}");
	expect([guide(), element.style.cssText]).toEqual([null, ""]);
	expect(progress()).toBe(`{"status":"stop","stepIndex":1}`);
	element.click();
	expect(pressed).toHaveBeenCalledOnce();
});

test.each(["a click", "Enter"])(
	"%s on the raised button does what it does otherwise, and goes on",
	async (way) => {
		at(2);
		await open();
		// Enter can only press the button because a clickable step gives it the focus instead of
		// the guide box.
		expect(document.activeElement).toBe(find(".play"));
		if (way === "Enter") await userEvent.keyboard("{Enter}");
		else await userEvent.click(find(".play"));
		expect(pressed).toHaveBeenCalledOnce();
		// Step 3 is stored though its pattern doesn't fit here, so it waits for its page and
		// nothing is shown.
		expect(progress()).toBe(`{"status":"in-progress","stepIndex":3}`);
		expect(document.querySelectorAll("kv-guide, .overlay")).toHaveLength(0);
		expect(find(".play").childElementCount).toBe(0);
	},
);

test("its controls lead through it, and past its last step it is over", async () => {
	await open();
	const { getCurrentStepTour, nextTour, pauseTour, playTour, prevTour } =
		walkthrough([]);
	// Stays at step 0, as `prev()` doesn't go below it.
	prevTour?.();
	expect(getCurrentStepTour?.()).toBe(steps[0]);
	nextTour?.();
	expect(getCurrentStepTour?.()).toBe(steps[1]);
	pauseTour?.();
	// While stopped, this still stores step 2 but shows nothing; `playTour` then picks that step
	// up.
	nextTour?.();
	expect(guide()).toBeNull();
	playTour?.();
	expect(guide()?.stepNumber).toBe(2);
	// The next run reads 4 from the store. Going on stores 5, which equals the number of steps, so
	// the tour is finished.
	at(4);
	playTour?.();
	nextTour?.();
	expect(progress()).toBe(`{"status":"finished","stepIndex":5}`);
	emitter.emit("walkthrough:start");
	expect(guide()?.stepNumber).toBe(0);
	// The page stays as it is until there is a box that can be read.
	expect(document.querySelector(".overlay")).toBeNull();
	config.walkthrough = false;
	expect([nextTour?.(), walkthrough(steps)]).toEqual([false, {}]);
	config.walkthrough = true;
});
