import type { ComponentElement } from "../../lib/component/element";

/**
 * Draws another step of an element. Where the focus goes with the old one, people go on at the first of
 * these places that the new one has: a button, a field, or what is to be read first and has `tabindex="-1"`.
 */
export function drawStep(element: ComponentElement, ...places: string[]): void {
	const root = element.shadowRoot;
	const hadFocus = Boolean(root?.activeElement);
	element.render(() => {
		if (!hadFocus || root?.activeElement) return;
		const found = places.map((one) => root?.querySelector<HTMLElement>(one));
		found.find((place) => place)?.focus();
	});
}
