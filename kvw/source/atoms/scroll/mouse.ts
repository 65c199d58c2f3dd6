import type { Scroller } from "./scroller";

/** What uses a pressed mouse itself. */
const TAKERS =
	"input, textarea, select, [contenteditable], [draggable=true], [role=slider]";

/** Less is a click. */
const THRESHOLD = 6;

/** Only the last part of a drag, in ms, says how fast the mouse was when it let go. */
const RECENT = 100;

const isRecent = (old: Event, now: Event): boolean =>
	now.timeStamp - old.timeStamp < RECENT;

const isTaken = (event: Event): boolean =>
	event
		.composedPath()
		.some((node) => node instanceof Element && node.matches(TAKERS));

/** The click that ends a drag presses nothing. */
function preventClick(): void {
	const stop = (event: Event) => {
		event.preventDefault();
		event.stopPropagation();
	};
	addEventListener("click", stop, true);
	// A click follows the release at once, or never.
	setTimeout(() => removeEventListener("click", stop, true));
}

/** Lets a pressed mouse move the content as a finger does. */
export function followMouse(press: MouseEvent, scroller: Scroller): void {
	const isFixed = !scroller.maxScrollX && !scroller.maxScrollY;
	if (press.button !== 0 || isFixed || isTaken(press)) return;
	const from = { x: scroller.x, y: scroller.y };
	const end = new AbortController();
	let isDrag = false;
	let recent: MouseEvent[] = [];

	const move = (event: MouseEvent) => {
		const x = event.clientX - press.clientX;
		const y = event.clientY - press.clientY;
		if (!isDrag) {
			if (Math.hypot(x, y) < THRESHOLD) return;
			const isAcross = Math.abs(x) > Math.abs(y) !== scroller.maxScrollX < 0;
			// Someone else drags what was pressed, or the user marks text.
			if (event.defaultPrevented || isAcross) {
				end.abort();
				return;
			}
			isDrag = true;
			getSelection()?.removeAllRanges();
			scroller.grab();
		}
		event.preventDefault();
		recent = recent.filter((old) => isRecent(old, event));
		recent.push(event);
		scroller.drag(from.x + x, from.y + y);
	};

	const release = (event: MouseEvent) => {
		end.abort();
		if (!isDrag) return;
		preventClick();
		const [first] = recent.filter((old) => isRecent(old, event));
		const time = first ? event.timeStamp - first.timeStamp : 0;
		if (!first || !time) {
			scroller.release();
			return;
		}
		scroller.release({
			x: (event.clientX - first.clientX) / time,
			y: (event.clientY - first.clientY) / time,
		});
	};

	addEventListener("mousemove", move, { signal: end.signal });
	addEventListener("mouseup", release, { signal: end.signal });
}

/** Links and pictures would be dragged out of the page in place of the content. */
export function keepInside(event: DragEvent): void {
	if (!isTaken(event)) event.preventDefault();
}
