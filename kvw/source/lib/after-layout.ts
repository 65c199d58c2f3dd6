/**
 * Calls back when the browser has laid the element out, before it paints. Measuring costs nothing
 * there; in the callback of a render it makes the browser lay out a page that is still changing.
 */
export function afterLayout(element: Element, callback: () => void): void {
	const observer = new ResizeObserver(() => {
		observer.disconnect();
		callback();
	});
	observer.observe(element);
}
