/*
 * Drives the drag module with made-up mouse and touch events on real elements, and compares the
 * order in which its own events arrive in `heard`. The bare import is needed for its effect: it
 * wraps the elements' listener methods, so listening is what makes an element a source or target.
 * The module keeps its press and drag between tests, so each test has to end what it starts.
 */
import { beforeEach, expect, test } from "vitest";
import type { DraggingEvent } from ".";
import ".";

const NAMES = [
	"kv-drag",
	"kv-move",
	"kv-enter",
	"kv-leave",
	"kv-drop",
	"kv-end",
];

let heard: string[];
let source: HTMLElement;
let slot: HTMLElement;
let field: HTMLElement;

/**
 * Boxes are 100px high from the top and the pointer stays at y = 50, so x alone decides what is
 * hit.
 */
const box = (left: number, width: number, parent: Node = document.body) => {
	const element = document.createElement("div");
	element.style.cssText = `position: fixed; top: 0; height: 100px; left: ${left}px; width: ${width}px`;
	return parent.appendChild(element);
};

const listen = (
	element: Element,
	name: string,
	names = NAMES,
	also?: (event: DraggingEvent) => void,
) => {
	for (const event of names)
		element.addEventListener(event, (sent) => {
			// An event that reaches this element from a target inside it names that other one in
			// `trg`, and isn't written down here.
			if ((sent as DraggingEvent).trg !== element) return;
			heard.push(`${event} ${name}`);
			also?.(sent as DraggingEvent);
		});
};

/**
 * Gives false when a listener prevented the default, which is how the tests see that a drag took
 * over the event.
 */
const mouse = (name: string, target: EventTarget, x: number, button = 0) =>
	target.dispatchEvent(
		new MouseEvent(name, {
			bubbles: true,
			cancelable: true,
			clientX: x,
			clientY: 50,
			button,
		}),
	);
const press = (target: EventTarget, button?: number) =>
	mouse("mousedown", target, 10, button);
const move = (x: number) => mouse("mousemove", document.body, x);
const release = (x: number) => mouse("mouseup", document.body, x);
const image = () => document.querySelector<HTMLElement>(".zx-dragging-image");

beforeEach(() => {
	// Elements of earlier tests may still be in the module's sets, but it passes over those that
	// aren't connected to the page.
	document.body.replaceChildren();
	heard = [];
	source = box(0, 50);
	source.id = "source";
	field = box(100, 200);
	// The slot stands in a component of its own inside the field.
	const component = field.appendChild(document.createElement("section"));
	slot = box(150, 50, component.attachShadow({ mode: "open" }));
});

test("a drag tells its source and the targets on its way, and the drop goes from the inside out", () => {
	// The source is a target too, but never of its own drag.
	listen(source, "source");
	listen(field, "field", ["kv-enter", "kv-leave", "kv-drop"]);
	listen(slot, "slot", ["kv-enter", "kv-leave", "kv-drop"]);
	press(source);
	// Without a move between press and release no drag begins, so not even `kv-end` is sent.
	release(10);
	expect(heard).toEqual([]);

	press(source);
	expect(move(20)).toBe(false);
	expect(heard.splice(0)).toEqual(["kv-drag source", "kv-move source"]);
	expect(image()?.id).toBe("");
	// 160 lies in the slot (150 to 200) and in the field (100 to 300); the deeper one hears of it
	// first.
	move(160);
	expect(heard.splice(0)).toEqual([
		"kv-move source",
		"kv-enter slot",
		"kv-enter field",
	]);
	expect(image()?.getBoundingClientRect()).toMatchObject({ x: 160, y: 50 });
	move(120);
	expect(heard.splice(0)).toEqual(["kv-move source", "kv-leave slot"]);
	// No move came before this release, so the slot gets its drop without a `kv-enter`: drop
	// targets are looked up anew at the point of release.
	release(160);
	expect(heard.splice(0)).toEqual([
		"kv-leave field",
		"kv-drop slot",
		"kv-drop field",
		"kv-end source",
	]);
	expect(image()).toBeNull();
	// The release took the listeners off the window, so nothing prevents this move any more.
	expect(move(160)).toBe(true);
	expect(heard).toEqual([]);
});

test("a drag that another window ends drops nothing, and text can be marked again", () => {
	const canMark = () => getComputedStyle(field).userSelect !== "none";
	listen(source, "source", ["kv-end"]);
	listen(field, "field", ["kv-enter", "kv-leave", "kv-drop"]);
	press(source);
	move(120);
	expect(canMark()).toBe(false);
	dispatchEvent(new FocusEvent("blur"));
	expect([canMark(), image()]).toEqual([true, null]);
	// The blur has already ended the press, so neither this move nor the release adds anything to
	// `heard`.
	move(130);
	release(130);
	expect(heard).toEqual(["kv-enter field", "kv-leave field", "kv-end source"]);
});

test("what its list has scrolled away takes no drop", () => {
	const list = box(100, 100);
	list.style.overflow = "auto";
	const item = list.appendChild(document.createElement("div"));
	item.style.width = "300px";
	item.style.height = "100px";
	listen(source, "source", ["kv-drag"]);
	listen(item, "item", ["kv-enter", "kv-drop"]);
	// The item reaches from 100 to 400, but its list shows only 100 to 200. So 250 is in the
	// item's box and yet cut off, and only 150 counts.
	for (const x of [250, 150]) {
		press(source);
		move(x);
		release(x);
	}
	expect(heard.filter((event) => event.endsWith("item"))).toEqual([
		"kv-enter item",
		"kv-drop item",
	]);
});

test("a drop that was stopped goes no further", () => {
	listen(source, "source", ["kv-drag"], ({ dragging }) => {
		// One record goes through the whole drag, so what is put on it here can be read at the
		// drop.
		dragging.player = 5;
	});
	listen(slot, "slot", ["kv-drop"], (event) => {
		heard.push(`player ${event.dragging.player}`);
		event.stopPropagation();
	});
	listen(field, "field", ["kv-drop"]);
	press(source);
	move(20);
	release(160);
	expect(heard).toEqual(["kv-drag source", "kv-drop slot", "player 5"]);
});

test("a refused drag leaves everything as it is", () => {
	listen(source, "source", NAMES, ({ dragging }) => {
		dragging.cancel = true;
	});
	press(source);
	// The refusal ends the press before the module prevents the default, so the move keeps its
	// usual effect.
	expect(move(20)).toBe(true);
	release(20);
	expect(heard).toEqual(["kv-drag source"]);
	expect(image()).toBeNull();
});

test("the innermost source is dragged, and only with the main or middle button", () => {
	const inner = source.appendChild(document.createElement("b"));
	listen(source, "outer", ["kv-drag"]);
	listen(inner, "inner", ["kv-drag"]);
	// The right button starts no press, so the move after it finds nothing to drag.
	press(inner, 2);
	move(20);
	press(inner, 1);
	move(20);
	release(20);
	expect(heard).toEqual(["kv-drag inner"]);
});

test("an element takes part as long as it listens", () => {
	const listener = () => heard.push("kv-end");
	for (const name of ["kv-drag", "kv-end"])
		source.addEventListener(name, listener);
	source.removeEventListener("kv-drag", listener);
	press(source);
	move(20);
	release(20);
	// Listening to `kv-end` alone still makes a source; only when its last drag listener goes does
	// a press do nothing.
	expect(heard.splice(0)).toEqual(["kv-end"]);
	source.removeEventListener("kv-end", listener);
	press(source);
	move(20);
	expect(image()).toBeNull();
});

test("a finger drags too, though its element is drawn anew meanwhile", () => {
	const label = source.appendChild(document.createElement("b"));
	listen(source, "source", ["kv-drag", "kv-move", "kv-end"]);
	listen(slot, "slot", ["kv-drop"]);
	const touch = (name: string, x: number) =>
		label.dispatchEvent(
			new TouchEvent(name, {
				bubbles: true,
				cancelable: true,
				changedTouches: [
					new Touch({ identifier: 1, target: label, clientX: x, clientY: 50 }),
				],
			}),
		);
	touch("touchstart", 10);
	expect(touch("touchmove", 160)).toBe(false);
	// The module listens for the end on the label itself, where the finger was put down, so the
	// event is heard though it can no longer bubble to the source.
	label.remove();
	touch("touchend", 160);
	expect(heard).toEqual([
		"kv-drag source",
		"kv-move source",
		"kv-drop slot",
		"kv-end source",
	]);
});
