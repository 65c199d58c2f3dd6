/** All that the pointer was put down on and let go of, of the latest press and of the one that the present click ends. */
let latest: EventTarget[] = [];
let ends: readonly EventTarget[] = [];

const add = (event: Event) => latest.push(...event.composedPath());

window.addEventListener(
	"pointerdown",
	(event) => {
		latest = [];
		add(event);
	},
	true,
);
window.addEventListener("pointerup", add, true);
window.addEventListener(
	"click",
	() => {
		ends = latest;
		latest = [];
	},
	true,
);

/**
 * Whether a click was made beside an element from beginning to end. Who marks text may begin in it and let go
 * outside, or the other way round: such a click goes to what both places are in.
 */
export const isBeside = (click: Event, element: Element): boolean =>
	!click.composedPath().includes(element) && !ends.includes(element);
