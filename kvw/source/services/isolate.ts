const counts = new Map<Element, number>();

/** Overlays that stay in reach above a dialog. */
const ABOVE = "kv-notification, kv-popover";

/** What an element is drawn in: through slots and out of shadow roots. */
function containerOf(element: Element): Element | null {
	const root = element.getRootNode();
	const host = root instanceof ShadowRoot ? root.host : null;
	return element.assignedSlot ?? element.parentElement ?? host;
}

/** All that is drawn beside an element, or beside what it is drawn in. */
function surroundings(overlay: Element): Element[] {
	const all: Element[] = [];
	let inner: Element | null = overlay;
	while (inner && inner !== document.body) {
		const own = inner;
		const beside = [...(own.parentNode?.children ?? [])];
		all.push(...beside.filter((element) => element !== own));
		inner = containerOf(own);
	}
	return all;
}

/**
 * Takes the focus, the pointer and screen readers off everything in the page but one overlay, until
 * the function it gives is called. What comes into the page later is in reach.
 */
export function isolate(overlay: Element): () => void {
	const others = surroundings(overlay).filter((element) => {
		// What is out of reach by itself stays so afterwards.
		const isReachable = !element.hasAttribute("inert") || counts.has(element);
		return isReachable && !element.matches(ABOVE);
	});
	for (const element of others) {
		counts.set(element, (counts.get(element) ?? 0) + 1);
		element.toggleAttribute("inert", true);
	}
	return () => {
		for (const element of others.splice(0)) {
			const left = (counts.get(element) ?? 1) - 1;
			if (left > 0) counts.set(element, left);
			else {
				counts.delete(element);
				element.removeAttribute("inert");
			}
		}
	};
}

/** The focused element, inside shadow roots too. */
export function focusedElement(): HTMLElement | null {
	let element = document.activeElement;
	while (element?.shadowRoot?.activeElement)
		element = element.shadowRoot.activeElement;
	return element as HTMLElement | null;
}
