import type { Child } from "./vnode";

/** Draws the items of a list, each by itself: one that can't be drawn is missing, the others stand. */
export const each = <T>(
	items: readonly T[],
	draw: (item: T) => Child,
): Child[] =>
	items.map((item) => {
		try {
			return draw(item);
		} catch (error) {
			console.error(error);
			return undefined;
		}
	});
