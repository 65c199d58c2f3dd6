let isRunning = false;

/** Whether the component that is being created was asked for through `construct`. */
export const isConstructing = (): boolean => isRunning;

/**
 * Makes an element by its tag. A defined component is made by its constructor: unlike
 * `createElement` that lets it set attributes and add children while it is being created.
 */
export function construct(tag: string): HTMLElement {
	const Defined = customElements.get(tag);
	if (!Defined) return document.createElement(tag);
	const before = isRunning;
	isRunning = true;
	try {
		return new Defined();
	} catch {
		// The browser reports the failure, and gives an element that does nothing.
		return document.createElement(tag);
	} finally {
		isRunning = before;
	}
}
