/** How far the pointer may stray between press and release, or between two clicks, in px. */
const STILL = 6;

/** Two clicks at one place within so many ms are a double click. */
export const DOUBLE_CLICK = 500;

export const areNear = (one: MouseEvent, other: MouseEvent): boolean =>
	Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= STILL;

/** The page's last click, and the one before it: by the second half something else may stand there. */
let clicks: readonly MouseEvent[] = [];
/** How far the page was scrolled at the last click. */
let scrolled = 0;
/** Whether it has been scrolled between the two: then people mean what they see there now. */
let isElsewhere = false;
window.addEventListener(
	"click",
	(event) => {
		clicks = [event, ...clicks.slice(0, 1)];
		isElsewhere = Math.abs(scrollY - scrolled) > STILL;
		scrolled = scrollY;
	},
	true,
);

/**
 * Whether a click is the second half of a double click, which takes no pick back: people who see nothing
 * happen press again. Some phones count each tap as a first one.
 */
export function isSecond({ detail }: MouseEvent): boolean {
	const [last, before] = clicks;
	if (!detail || !last || !before) return false;
	const isSoon = last.timeStamp - before.timeStamp <= DOUBLE_CLICK;
	return detail > 1 || (isSoon && !isElsewhere && areNear(last, before));
}

function skip(event: Event): void {
	if (!isSecond(event as MouseEvent)) {
		event.currentTarget?.removeEventListener("click", skip, true);
		return;
	}
	event.preventDefault();
	event.stopImmediatePropagation();
}

/**
 * For what comes into the page where people may have pressed just now: the second half of that double click
 * does nothing there. A first click works at once.
 */
export function skipSecond(element: Element): void {
	element.addEventListener("click", skip, true);
	// A new page begins at its top, and nobody has scrolled there.
	scrolled = scrollY;
}
