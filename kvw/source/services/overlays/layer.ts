import { ComponentElement } from "../../lib/component/element";
import { isForWord } from "../../lib/keyboard";
import { isSecond } from "../page/double-click";
import { isBeside } from "../page/press";
import { ROUTER } from "../router";
import { focusedElement, hasFocus, leadFocus, placesOf } from "./focus";
import { isolate } from "./isolate";
import { lockScroll } from "./scroll-lock";

/** What has ended a layer: "press" is one on the covered page, "gone" that it has left the page. */
export type LayerEnd = "back" | "escape" | "press" | "gone";

type Target = HTMLElement | null | undefined;

export interface LayerOptions {
	/** What takes the focus, in place of the layer. It is asked for when the layer has been drawn. */
	focus?: () => Target;
	/** Where the focus goes afterwards if what had it before is gone, or nothing had it. */
	fallback?: () => Target;
	/** Stays in reach with the layer: the button of a bar that opens and closes it. */
	beside?: Element | null | undefined;
	/** The page behind may scroll. */
	isPageFree?: boolean | undefined;
	/** Belongs to the page below: Back leaves both, and whoever has opened the layer takes it away then. */
	isOfPage?: boolean | undefined;
}

interface Layer {
	/** What had the focus before this layer, and before those below it. */
	openers: Target[];
	end?: ((how: LayerEnd) => void) | undefined;
}

/** The topmost is the last one. */
const layers: Layer[] = [];

/** Whether something lies over the page. */
export const isCovered = (): boolean => layers.length > 0;

/** A list that may be open, or a search that is still to be emptied. */
const usesEscape = (target: EventTarget | undefined): boolean =>
	target instanceof HTMLSelectElement ||
	(target instanceof HTMLInputElement &&
		target.type === "search" &&
		target.value !== "");

document.addEventListener("keydown", (event) => {
	const end = layers.at(-1)?.end;
	if (event.key !== "Escape" || !end) return;
	if (event.defaultPrevented || isForWord(event)) return;
	if (usesEscape(event.composedPath()[0])) return;
	event.preventDefault();
	end("escape");
});

/** Runs when the component that draws an element has done so. */
function whenDrawn(element: Element, done: () => void): void {
	const isComponent = (one: Element) => one instanceof ComponentElement;
	const owner = [element, ...placesOf(element)].find(isComponent);
	if (owner) (owner as ComponentElement).render(done);
	else done();
}

/**
 * Lays an element over the page: a dialog, a menu, or on phones a panel that fills the screen.
 *
 * The screen gives the element, which is in the page already, and a function that closes it: hides it,
 * however the screen does that. The style sheet says how it lies there. An element that is to take the
 * focus itself has `tabindex="-1"`, and is visible from its first frame on.
 *
 * The screen gets a function that gives the page back. It calls that whenever the layer closes;
 * a second call does nothing. In between:
 *
 * - Back, Escape and a press on what can still be seen of the page close this layer, and nothing else.
 *   Escape is left to a select, to a search that isn't empty, and to whoever prevents its default.
 * - The page behind stands still. Neither Tab nor a pointer nor a screen reader reaches it.
 * - The focus goes into the layer, and in the end back to where it was.
 * - When the element leaves the page, the layer closes by itself.
 *
 *     toggleSlip(isOpen: boolean) {
 *       if (isOpen === this.isSlipOpen) return;
 *       this.isSlipOpen = isOpen;
 *       this.#uncover?.();
 *       this.#uncover = isOpen
 *         ? openLayer(this.#slip, () => this.toggleSlip(false))
 *         : undefined;
 *       this.render();
 *     }
 *
 * Without a function that closes it, a layer stays until it leaves the page.
 */
export function openLayer(
	element: Element,
	close?: (how: LayerEnd) => void,
	{ beside, fallback, focus, isOfPage, isPageFree }: LayerOptions = {},
): () => void {
	const openers = [focusedElement(), ...(layers.at(-1)?.openers ?? [])];
	const end = (how: LayerEnd) => {
		uncover();
		close?.(how);
	};
	const layer: Layer = { openers, end: close && end };
	layers.push(layer);

	// Before the page is held: Back brings the visitor to where the page stood then. A dialog that an
	// address names has a step of its own.
	const leave =
		close && !isOfPage && !ROUTER.isOpening
			? ROUTER.layer?.(() => end("back"))
			: undefined;
	const unlock = isPageFree ? undefined : lockScroll();
	const free = isolate(element, ...(beside ? [beside] : []));

	const places = placesOf(element);
	const watch = new MutationObserver(() => element.isConnected || end("gone"));
	for (const { parentNode } of [element, ...places])
		if (parentNode) watch.observe(parentNode, { childList: true });
	// What is out of reach leaves its presses to what it stands in.
	const onPress = (event: Event) => {
		const isOnPage = event.composedPath()[0] === event.currentTarget;
		if (!isOnPage || !isBeside(event, element)) return;
		// A double tap opens a layer, and its second half may come before that is drawn.
		if (!isSecond(event as MouseEvent)) layer.end?.("press");
	};
	for (const place of places) place.addEventListener("click", onPress);

	whenDrawn(element, () => {
		if (!layers.includes(layer) || hasFocus(element)) return;
		(focus?.() ?? (element as HTMLElement)).focus({ preventScroll: true });
	});

	/** Whoever has led the focus elsewhere keeps it there. */
	const giveBack = () => {
		const isLost = document.activeElement === document.body;
		if (!isLost && !hasFocus(element)) return;
		for (const target of [openers[0], fallback?.(), ...openers.slice(1)]) {
			if (!target || target === document.body) continue;
			leadFocus(target, { preventScroll: true });
			if (hasFocus(target)) return;
		}
	};

	function uncover() {
		const index = layers.indexOf(layer);
		if (index < 0) return;
		layers.splice(index, 1);
		watch.disconnect();
		for (const place of places) place.removeEventListener("click", onPress);
		free();
		unlock?.();
		leave?.();
		giveBack();
		// What had the focus may go with the same drawing.
		whenDrawn(element, giveBack);
	}
	return uncover;
}
