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
			focused?.focus({ preventScroll: true });
	};
}

/** Where people read on when what they have pressed is gone: at its row, or where the list begins. */
const PLACES = "kv-table > *, kv-table";

/**
 * Notes where the focus is. The function that it gives brings it back when it was lost since: to the same
 * element, if that can have it again.
 */
export function keepPlace(): () => void {
	const focused = focusedElement();
	const around = focused ? placesOf(focused) : [];
	const places = around.filter((place) => place.matches(PLACES));
	const isLost = () => document.activeElement === document.body;
	return () => {
		if (isLost()) focused?.focus({ preventScroll: true });
		const place = places.find(({ isConnected }) => isConnected);
		if (!isLost() || !(place instanceof HTMLElement)) return;
		place.tabIndex = -1;
		place.focus();
	};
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
