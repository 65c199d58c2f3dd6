/** How far the pointer may stray between press and release, or between two clicks, in px. */
const STILL = 6;

/** Two clicks at one place within so many ms are a double click. */
export const DOUBLE_CLICK = 500;

export const areNear = (one: MouseEvent, other: MouseEvent): boolean =>
	Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= STILL;

/** The page's last click, and the one before it: by the second half something else may stand there. */
let clicks: readonly MouseEvent[] = [];
window.addEventListener(
	"click",
	(event) => (clicks = [event, ...clicks.slice(0, 1)]),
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
	return detail > 1 || (isSoon && areNear(last, before));
}
