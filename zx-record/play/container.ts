/** What presses do in the rebuilt page is held back: it is there to be looked at. */
const PRESSES = ["click", "auxclick"];

/** Where the plug-ins draw: above everything, and in its place even when the recorded page moves aside. */
export function placeContainer(document: Document): HTMLElement {
	const container = document.createElement("div");
	container.popover = "manual";
	container.style.cssText =
		"position: fixed; inset: 0 auto auto 0; width: 0; height: 0; margin: 0; padding: 0; border: 0; overflow: visible";
	// Fonts and pictures can't be found from the address of the player's own page.
	const base = document.createElement("base");
	base.href = new URL("/", location.href).href;
	container.append(base);
	document.body.prepend(container);
	container.showPopover?.();

	const holdBack = (event: Event) => {
		if (!event.composedPath().includes(container)) event.preventDefault();
	};
	for (const name of PRESSES) document.addEventListener(name, holdBack, true);
	return container;
}
