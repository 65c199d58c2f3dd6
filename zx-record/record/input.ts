import type { Change, Place } from "../recording";
import { idOf } from "./ids";
import { isPrivate } from "./privacy";

/** At most one move is taken in so many milliseconds. */
const PAUSE = 100;

type Pointer = MouseEvent | TouchEvent;

const share = (distance: number, size: number): number =>
	size ? Math.min(distance / size, 1) : 0;

function placeOf(event: Pointer, element: Element): Place {
	const point = "changedTouches" in event ? event.changedTouches[0] : event;
	const { height, left, top, width } = element.getBoundingClientRect();
	return {
		x: share((point?.clientX ?? 0) - left, width),
		y: share((point?.clientY ?? 0) - top, height),
	};
}

/** The innermost node under the pointer. */
function innermost(event: Event): Element | undefined {
	const [node] = event.composedPath();
	return node instanceof Element ? node : undefined;
}

/**
 * Hears the pointer and the shortcuts in each of these roots, and leaves every event to the page. Gives
 * what ends it.
 */
export function listen(
	roots: Iterable<Node>,
	take: (change: Change) => void,
): () => void {
	const end = new AbortController();
	const presses = new WeakSet<Event>();
	let timer: ReturnType<typeof setTimeout> | undefined;
	let move: { event: MouseEvent; element: Element | undefined } | undefined;

	const endMove = () => {
		timer = undefined;
		if (!move?.element) return;
		const { element, event } = move;
		const value = placeOf(event, element);
		take({ type: "move", target: idOf(element), value });
	};
	const onMove = (event: MouseEvent) => {
		// Where it began can't be told any more when the pause is over.
		if (move?.event !== event) move = { event, element: innermost(event) };
		timer ??= setTimeout(endMove, PAUSE);
	};
	const onPress = (type: "pointerdown" | "pointerup") => (event: Pointer) => {
		const element = innermost(event);
		// The innermost root hears it first.
		if (!element || presses.has(event)) return;
		presses.add(event);
		const target = idOf(event.target as Node);
		take({ type, target, value: placeOf(event, element) });
	};
	const onKey = (event: KeyboardEvent) => {
		const { altKey, ctrlKey, key, metaKey } = event;
		if (!(altKey || ctrlKey || metaKey)) return;
		const node = innermost(event);
		// Some letters are typed with such a key.
		if (node && isPrivate(node)) return;
		take({ type: event.type as "keydown" | "keyup", value: key });
	};

	const listeners = Object.entries({
		mousemove: onMove,
		mousedown: onPress("pointerdown"),
		touchstart: onPress("pointerdown"),
		mouseup: onPress("pointerup"),
		touchend: onPress("pointerup"),
		touchcancel: onPress("pointerup"),
		keydown: onKey,
		keyup: onKey,
	}) as [string, EventListener][];
	const options = { passive: true, signal: end.signal };
	for (const root of roots)
		for (const [name, listener] of listeners)
			root.addEventListener(name, listener, options);

	return () => {
		clearTimeout(timer);
		end.abort();
	};
}
