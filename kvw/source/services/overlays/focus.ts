import type { ComponentElement } from "../../lib/component/element";
import { DOUBLE_CLICK } from "../page/double-click";

/** The focused element, inside shadow roots too. */
export function focusedElement(): HTMLElement | null {
	let element = document.activeElement;
	while (element?.shadowRoot?.activeElement)
		element = element.shadowRoot.activeElement;
	return element as HTMLElement | null;
}

/** Whether an element takes any room, so that it can be looked at and pressed. */
export const isDrawn = (element: Element): boolean =>
	element.getClientRects().length > 0;

/** Whether somebody works by keyboard: where a pointer has brought the focus, it doesn't show. */
export const isByKeyboard = (): boolean =>
	Boolean(focusedElement()?.matches(":focus-visible"));

/** What an element is drawn in: through slots and out of shadow roots. */
function containerOf(element: Element): Element | null {
	const root = element.getRootNode();
	const host = root instanceof ShadowRoot ? root.host : null;
	return element.assignedSlot ?? element.parentElement ?? host;
}

/** All that an element is drawn in, up to the body, which is left out. */
export function placesOf(element: Element): Element[] {
	const places: Element[] = [];
	let outer = containerOf(element);
	while (outer && outer !== document.body) {
		places.push(outer);
		outer = containerOf(outer);
	}
	return places;
}

/** What takes no second press by keyboard, and until when. */
let resting: Element | null = null;
let restsUntil = 0;
/** Whether the latest key was a press. After any other one people know where they are. */
let wasPress = false;

const isTypedInto = (element: Element | null): boolean =>
	element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;

function holdSecond(event: KeyboardEvent): void {
	const isPress = event.key === "Enter" || event.key === " ";
	const isSecond = isPress && wasPress && performance.now() < restsUntil;
	if (event.type === "keydown") wasPress = isPress;
	if (!isSecond || focusedElement() !== resting) return;
	if (event.key === " " && isTypedInto(resting)) return;
	event.preventDefault();
	event.stopImmediatePropagation();
}
// "Space" presses when it is let go.
for (const name of ["keydown", "keyup"] as const)
	window.addEventListener(name, holdSecond, true);

/**
 * Lets what has the focus take no press by keyboard for a moment, if the latest key was one: what it does has
 * changed, and the second of two quick presses doesn't mean that. All other keys work, and lead on at once.
 */
export function restKeys(): void {
	resting = focusedElement();
	restsUntil = performance.now() + DOUBLE_CLICK;
}

/**
 * Brings the focus back to what began an action that is over. The second of two quick presses doesn't begin it
 * again.
 */
export function leadFocus(
	target: HTMLElement | null | undefined,
	options?: FocusOptions,
): void {
	target?.focus(options);
	restKeys();
}

/**
 * Takes an element out of reach until the function it gives is called. The focus, which that takes off
 * it, then goes back to where it was.
 */
export function holdStill(element: HTMLElement): () => void {
	const focused = focusedElement();
	element.inert = true;
	return () => {
		element.inert = false;
		if (document.activeElement === document.body)
			leadFocus(focused, { preventScroll: true });
	};
}

/** The page or the dialog that an element is part of. */
const screenOf = (element: Element): Element | undefined =>
	[element, ...placesOf(element)].findLast(({ shadowRoot }) => shadowRoot);

const rest = (screen?: Element) =>
	screen?.animate({ pointerEvents: ["none", "none"] }, DOUBLE_CLICK);

/**
 * Lets an element's screen take no pointer for a moment: what a button there does has changed, and the
 * second half of a double click doesn't mean that.
 */
export const restPointer = (element: Element): void => {
	rest(screenOf(element));
};

/** Where people go on when what they have pressed is gone: at its row or book, or where the list begins. */
const PLACES =
	"kv-table > *, kv-table, kv-book, kv-edited-books, kv-exchange-book";

/**
 * Draws an element, which takes no press until then: what it still shows is over. On a busy phone that stands
 * there long enough for the second half of a double click, which would do the same again.
 */
export function drawAtRest(element: ComponentElement, done?: () => void): void {
	const { lastDrawn } = element;
	const hold = (event: Event) => {
		if (element.lastDrawn !== lastDrawn) return;
		event.preventDefault();
		event.stopImmediatePropagation();
	};
	element.addEventListener("click", hold, true);
	element.render(() => {
		element.removeEventListener("click", hold, true);
		done?.();
	});
}

/**
 * For an action that removes, moves or renames buttons. Its element calls this at the press, and the
 * function that it gives once the outcome is there, which draws the element:
 *
 *     const drawInPlace = keepPlace(this);
 *     await record.destroy();
 *     drawInPlace();
 *
 * That brings the focus back if it was lost since: to where it was, if that can have it again. And for a
 * moment the screen takes no pointer: the second half of a double click would press what has just come
 * under it, which may be of any element below. The page scrolls all the same. The keyboard isn't held up, but
 * for a second press on what has got the focus in place of the pressed button.
 */
export function keepPlace(element: ComponentElement): () => void {
	const focused = focusedElement();
	// The page stands still for whoever points at it.
	const preventScroll = !isByKeyboard();
	const around = focused ? placesOf(focused) : [];
	const places = around.filter((place) => place.matches(PLACES));
	const isLost = () => document.activeElement === document.body;
	const screen = screenOf(element);
	const settle = () => {
		rest(screen);
		if (isLost()) focused?.focus({ preventScroll: true });
		const place = places.find(({ isConnected }) => isConnected);
		if (isLost() && place instanceof HTMLElement) {
			place.tabIndex = -1;
			place.focus({ preventScroll });
		}
		if (focusedElement() !== focused) restKeys();
	};
	return () => drawAtRest(element, settle);
}

/**
 * Whether the focus is in an element or on it. Chromium's `:focus-within` misses a focus that moves from
 * a shadow root into what is slotted there.
 */
export function hasFocus(element: Element): boolean {
	const focused = focusedElement();
	return (
		focused !== null &&
		(focused === element || placesOf(focused).includes(element))
	);
}
