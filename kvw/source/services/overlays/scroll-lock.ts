import emitter from "../emitter";

let locks = 0;
let offset = 0;

function hold(): void {
	const { style } = document.body;
	offset = window.scrollY;
	// A page that had a scrollbar keeps its place, so that nothing moves sideways. On the body it would cut
	// off the panels that lie beside the page.
	const root = document.documentElement;
	if (window.innerWidth > root.clientWidth) root.style.overflowY = "scroll";
	style.position = "fixed";
	style.width = "100%";
	style.top = `${-offset}px`;
}

function release(): void {
	document.documentElement.style.removeProperty("overflow-y");
	for (const name of ["position", "width", "top"])
		document.body.style.removeProperty(name);
	window.scrollTo({ top: offset, behavior: "instant" });
}

/**
 * Keeps the page from scrolling behind an overlay until the function it gives is called. Locks are
 * counted: the page stays still until the last one is released.
 */
export function lockScroll(): () => void {
	if (locks === 0) hold();
	locks++;
	let isHeld = true;
	return () => {
		if (!isHeld) return;
		isHeld = false;
		locks--;
		if (locks === 0) release();
	};
}

// A page that was opened from an overlay begins at its top.
emitter.on("route:changed", ({ samePage }: { samePage?: boolean } = {}) => {
	if (locks === 0 || samePage) return;
	offset = 0;
	document.body.style.top = "0px";
});
