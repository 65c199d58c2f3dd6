import { reveal } from "../../kvw/source/services/page/reveal";

/** An element takes the focus only for now, or a press on any text in it would put it there. */
export function focusOn(
	place: HTMLElement | null,
	options?: FocusOptions,
): void {
	if (!place) return;
	place.tabIndex = -1;
	place.focus(options);
	place.addEventListener("blur", () => place.removeAttribute("tabindex"), {
		once: true,
	});
}

/** Leads to what has taken the place of a form: it gets the focus, and comes into sight from its start on. */
export function readOn(place: HTMLElement | null): void {
	if (!place) return;
	focusOn(place, { preventScroll: true });
	const isWhole = place.clientHeight < innerHeight;
	reveal(place, isWhole ? "nearest" : "start");
}

const pagePlace = () => document.querySelector<HTMLElement>("[role=main]");

function findStart(root: ParentNode): HTMLElement | null {
	const found = root.querySelector<HTMLElement>("[data-start]");
	if (found) return found;
	for (const { shadowRoot } of root.querySelectorAll("*")) {
		const inner = shadowRoot && findStart(shadowRoot);
		if (inner) return inner;
	}
	return null;
}

/** Puts the focus where the page begins, below the header: Tab goes on from there. */
export const enterPage = (): void =>
	focusOn(pagePlace(), { preventScroll: true });

/**
 * Leads past the header, and past all that there is to choose before what people come for, where an
 * element marks that with `data-start`.
 */
export function skipToStart(): void {
	const page = pagePlace();
	focusOn(page && (findStart(page) ?? page));
}
