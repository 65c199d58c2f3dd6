/** As near to its end, in pixels, a list still counts as being there. */
const NEAR = 40;

type List = Element | null | undefined;

export const isAtEnd = (list: List) => !list || list.scrollTop > -NEAR;

/** Whether less than three screens of older entries are left above: a flick of the finger goes far. */
export const isNearStart = (list: List) =>
	!!list && list.scrollHeight + list.scrollTop < 4 * list.clientHeight;

const topOf = (element: Element) => element.getBoundingClientRect().top;

/**
 * For a list that is scrolled from its end. Call it before the list changes, and what it gives
 * afterwards: who was at the end sees the new end, and all others what they were reading.
 */
export function keepPlace(list: List): () => void {
	if (!list || isAtEnd(list)) return () => list?.scrollTo(0, 0);

	const edge = topOf(list);
	const messages = [...list.querySelectorAll(".message")];
	const read =
		messages.findLast((message) => topOf(message) <= edge) ?? messages[0];
	const before = read ? topOf(read) : 0;
	return () => {
		if (!read?.isConnected || isAtEnd(list)) return;
		const moved = topOf(read) - before;
		// Scrolling by nothing would end a flick all the same.
		if (Math.abs(moved) >= 1) list.scrollBy(0, moved);
	};
}
