import { placesOf } from "./focus";

const counts = new Map<Element, number>();

/** What stays in reach above a dialog: overlays, and the voice of `announce`. */
const ABOVE = "kv-notification, kv-popover, [aria-live]";

/** The ways to what is in reach, of each isolation that lasts. */
const reached = new Set<ReadonlySet<Element>>();

/**
 * Takes the focus, the pointer and screen readers off everything in the page but these elements,
 * until the function it gives is called. What is drawn beside them later is out of reach, too, unless
 * it is another layer; what comes into the body lies above them.
 */
export function isolate(...kept: Element[]): () => void {
	const ways = new Set(kept.flatMap((one) => [one, ...placesOf(one)]));
	const others: Element[] = [];
	const shut = (element: Element) => {
		// What is out of reach by itself stays so afterwards.
		const isReachable = !element.hasAttribute("inert") || counts.has(element);
		if (!isReachable || ways.has(element) || element.matches(ABOVE)) return;
		others.push(element);
		counts.set(element, (counts.get(element) ?? 0) + 1);
		element.toggleAttribute("inert", true);
	};

	const parents = new Set([...ways].map(({ parentNode }) => parentNode));
	const watch = new MutationObserver((changes) => {
		const isReached = (one: Element) => [...reached].some((it) => it.has(one));
		for (const one of changes.flatMap(({ addedNodes }) => [...addedNodes]))
			if (one instanceof Element && !isReached(one)) shut(one);
	});
	for (const parent of parents) {
		for (const element of parent?.children ?? []) shut(element);
		if (parent && parent !== document.body)
			watch.observe(parent, { childList: true });
	}
	reached.add(ways);

	return () => {
		watch.disconnect();
		reached.delete(ways);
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
