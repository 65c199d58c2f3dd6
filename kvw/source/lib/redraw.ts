import type { ComponentElement } from "./component/element";
import type { Hook } from "./vnode";

/**
 * Draws a component whenever its host is drawn: `"*redraw": redraw()`. For one that shows more of a
 * record than its attributes tell, so that it keeps up with what its host has loaded.
 */
export const redraw = (): Hook<ComponentElement> => ({
	hook: (element) => {
		element.render();
	},
});
