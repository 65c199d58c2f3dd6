/** As near to its end, in pixels, a list still counts as being there. */
const NEAR = 40;

const topOf = (element: Element) => element.getBoundingClientRect().top;

/**
 * For a list that is scrolled from its end. Call it before the list changes, and what it gives
 * afterwards: who was at the end sees the new end, and all others what they were reading.
 */
export function keepPlace(list: Element | null | undefined): () => void {
	const isAtEnd = () => !list || list.scrollTop > -NEAR;
	if (!list || isAtEnd()) return () => list?.scrollTo(0, 0);

	const edge = topOf(list);
	const messages = [...list.querySelectorAll(".message")];
	const read =
		messages.findLast((message) => topOf(message) <= edge) ?? messages[0];
	const before = read ? topOf(read) : 0;
	return () => {
		if (read?.isConnected && !isAtEnd()) list.scrollBy(0, topOf(read) - before);
	};
}
