/** A place as narrow as the one that something stands in on its page, in px. */
export function column(width: number, ...content: Node[]): HTMLElement {
	const box = document.createElement("div");
	box.style.maxWidth = `${width}px`;
	box.append(...content);
	return box;
}
