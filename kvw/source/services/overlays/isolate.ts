import { placesOf } from "./focus";

const counts = new Map<Element, number>();

/** What stays in reach above a dialog: overlays, and the voice of `announce`. */
const ABOVE = "kv-notification, kv-popover, [aria-live]";

/**
 * Takes the focus, the pointer and screen readers off everything in the page but these elements,
 * until the function it gives is called. What comes into the page later is in reach.
 */
export function isolate(...kept: Element[]): () => void {
	const ways = new Set(kept.flatMap((one) => [one, ...placesOf(one)]));
	const beside = [...ways].flatMap((one) => [
		...(one.parentNode?.children ?? []),
	]);
	const others = [...new Set(beside)].filter((element) => {
		// What is out of reach by itself stays so afterwards.
		const isReachable = !element.hasAttribute("inert") || counts.has(element);
		return isReachable && !ways.has(element) && !element.matches(ABOVE);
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
