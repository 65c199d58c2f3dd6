import { emit } from "../../lib/util";
import { destroyImage, moveImage, setImage } from "./drag-image";
import { ElementSet } from "./element-set";
import { watchListeners } from "./listeners";
import { type Point, type PointerInput, pointer } from "./pointer";

/** What the listeners of one drag share; screens put further fields on it for their drop listeners. */
export interface Dragging {
	src: Element;
	/** Set by a listener of `kv-drag` to refuse the drag. */
	cancel?: boolean;
	/** Set by a listener of `kv-drag` to show another element than a copy of the source. */
	image?: Element;
	/** Set when a listener stops its event: then no outer drop target hears of the drop. */
	stopPropagation?: boolean;
	[field: string]: unknown;
}

/**
 * The events of a drag. An element becomes a source by listening to `kv-drag` (the first move after
 * a press), `kv-move` or `kv-end`, and a target by listening to `kv-enter`, `kv-leave` or `kv-drop`.
 */
export interface DraggingEvent extends Event {
	dragging: Dragging;
	/** The source or target that the event was sent to. */
	trg: Element;
	/** The way since the press, on `kv-drag`. */
	delta: { x: number; y: number };
	/** The pointer, on `kv-move`. */
	clientX: number;
	clientY: number;
}

declare global {
	interface HTMLElementEventMap {
		"kv-drag": DraggingEvent;
		"kv-move": DraggingEvent;
		"kv-end": DraggingEvent;
		"kv-enter": DraggingEvent;
		"kv-leave": DraggingEvent;
		"kv-drop": DraggingEvent;
	}
}

interface Press {
	src: Element;
	clientX: number;
	clientY: number;
	/** Ends the listening to the pointer. */
	end: AbortController;
}

const MAIN_BUTTON = 0;
const MIDDLE_BUTTON = 1;

const hoverTargets = new ElementSet();
const dropTargets = new ElementSet();
const hovered = new Set<Element>();

let pressed: Press | undefined;
let dragging: Dragging | undefined;

function send(
	name: string,
	target: Element,
	record: Dragging,
	fields: object = {},
): void {
	emit(target, name, {
		...fields,
		dragging: record,
		trg: target,
		stopPropagation(this: Event) {
			record.stopPropagation = true;
			Event.prototype.stopPropagation.call(this);
		},
	});
}

/** The nodes around an element on the screen, those of shadow trees included, from the inside out. */
function around(element: Element): Node[] {
	const nodes: Node[] = [];
	let node: Node | null = element;
	while (node) {
		nodes.push(node);
		node =
			(node as Element).assignedSlot ??
			node.parentNode ??
			(node as ShadowRoot).host ??
			null;
	}
	return nodes;
}

function isInBox(element: Element, { clientX, clientY }: Point): boolean {
	const { left, right, top, bottom } = element.getBoundingClientRect();
	return (
		left <= clientX && clientX <= right && top <= clientY && clientY <= bottom
	);
}

/** Whether a list around it, which scrolls, doesn't show what is at this point. */
const isCutOff = (nodes: readonly Node[], point: Point): boolean =>
	nodes.some(
		(node) =>
			node instanceof HTMLElement &&
			node !== document.body &&
			node !== document.documentElement &&
			getComputedStyle(node).overflowY !== "visible" &&
			!isInBox(node, point),
	);

/** The targets whose box the pointer is in, the innermost first. */
function under(event: PointerInput, targets: ElementSet): Element[] {
	const point = pointer(event);
	return [...targets]
		.filter(
			(target) =>
				target.isConnected &&
				target !== dragging?.src &&
				isInBox(target, point),
		)
		.map((target) => ({ target, nodes: around(target) }))
		.filter(({ nodes }) => !isCutOff(nodes, point))
		.sort((a, b) => b.nodes.length - a.nodes.length)
		.map(({ target }) => target);
}

function press(event: PointerInput): void {
	const isOtherButton =
		"button" in event && ![MAIN_BUTTON, MIDDLE_BUTTON].includes(event.button);
	// The press comes to the innermost source first.
	if (isOtherButton || pressed) return;
	const end = new AbortController();
	const { signal } = end;
	const { clientX, clientY } = pointer(event);
	pressed = { src: event.currentTarget as Element, clientX, clientY, end };
	addEventListener("mousemove", move, { signal });
	addEventListener("mouseup", release, { signal });
	// Who goes to another window lets go of the mouse there.
	addEventListener("blur", breakOff, { signal });
	// A finger's events go to where it was put down, even when that has left the page since.
	const origin = event.composedPath()[0] as EventTarget;
	origin.addEventListener("touchend", release as EventListener, { signal });
	origin.addEventListener("touchcancel", release as EventListener, { signal });
}

function start(event: PointerInput, { src, clientX, clientY }: Press): void {
	const now = pointer(event);
	const record: Dragging = { src };
	dragging = record;
	send("kv-drag", src, record, {
		delta: { x: now.clientX - clientX, y: now.clientY - clientY },
	});
	if (record.cancel) {
		stop();
		return;
	}
	// Safari knows the prefixed name alone, and the others know it, too.
	document.documentElement.style.webkitUserSelect = "none";
	setImage(src, event, record.image);
}

function stop(): void {
	pressed?.end.abort();
	pressed = undefined;
	dragging = undefined;
	document.documentElement.style.webkitUserSelect = "";
	destroyImage();
}

function move(event: PointerInput): void {
	if (!pressed) return;
	if (!dragging) start(event, pressed);
	if (!dragging) return;
	const record = dragging;
	if (event.cancelable) event.preventDefault();
	const { clientX, clientY } = pointer(event);
	send("kv-move", record.src, record, { clientX, clientY });
	moveImage(event);

	const now = under(event, hoverTargets);
	for (const target of hovered) {
		if (now.includes(target)) continue;
		hovered.delete(target);
		send("kv-leave", target, record);
	}
	for (const target of now) {
		if (hovered.has(target)) continue;
		hovered.add(target);
		send("kv-enter", target, record);
	}
}

function leaveAll(record: Dragging): void {
	const left = [...hovered];
	hovered.clear();
	for (const target of left) send("kv-leave", target, record);
}

/** Ends a drag without a drop. */
function breakOff(): void {
	if (dragging) {
		leaveAll(dragging);
		send("kv-end", dragging.src, dragging);
	}
	stop();
}

function release(event: PointerInput): void {
	const record = dragging;
	if (record) {
		leaveAll(record);
		const targets = under(event, dropTargets);
		record.stopPropagation = false;
		for (const target of targets) {
			if (record.stopPropagation) break;
			send("kv-drop", target, record);
		}
		send("kv-end", record.src, record);
	}
	stop();
}

function moveFinger(event: TouchEvent): void {
	if (event.currentTarget === pressed?.src) move(event);
}

/** Holds back the browser's own menu and dragging of pictures. */
function preventWhileDragging(event: Event): void {
	if (dragging) event.preventDefault();
}

function openMenu(event: Event): void {
	preventWhileDragging(event);
	// The release of a press that opened a menu is never heard.
	if (!dragging) stop();
}

const listeners = Object.entries({
	mousedown: press,
	touchstart: press,
	// A finger's moves come here too, and must be known from the start to hold back the scrolling.
	touchmove: moveFinger,
	contextmenu: openMenu,
	dragstart: preventWhileDragging,
}) as [string, EventListener][];

const sources = {
	add(element: Element) {
		for (const [name, listener] of listeners)
			element.addEventListener(name, listener, { passive: false });
	},
	delete(element: Element) {
		for (const [name, listener] of listeners)
			element.removeEventListener(name, listener);
	},
};

watchListeners(
	new Map([
		[sources, ["kv-drag", "kv-move", "kv-end"]],
		[hoverTargets, ["kv-enter", "kv-leave"]],
		[dropTargets, ["kv-drop"]],
	]),
);
