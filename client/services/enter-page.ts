/**
 * Puts the focus where the page begins, below the header: Tab goes on from there. The place takes it only
 * for now, or a press on any text would put it there.
 */
export function enterPage(): void {
	const place = document.querySelector<HTMLElement>("[role=main]");
	if (!place) return;
	place.tabIndex = -1;
	place.focus({ preventScroll: true });
	place.addEventListener("blur", () => place.removeAttribute("tabindex"), {
		once: true,
	});
}
