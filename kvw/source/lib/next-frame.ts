const page = globalThis.document;

/** Whether somebody has looked at the page yet. */
let isSeen = !page?.hidden;

if (!isSeen)
	page.addEventListener(
		"visibilitychange",
		() => {
			isSeen = true;
		},
		{ once: true },
	);

/**
 * Calls back before the browser draws the page next. Hidden pages have no frames: one that was opened in
 * the background is made ready all the same, so that its tab has a name and people don't wait for it.
 */
export function nextFrame(callback: () => void): void {
	if (isSeen) requestAnimationFrame(callback);
	else setTimeout(callback);
}
