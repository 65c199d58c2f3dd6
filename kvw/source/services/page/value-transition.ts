import type { Hook } from "../../lib/vnode";

type Value = number | string | null | undefined;

/** "pos" and "neg" fix the colour, "mono" takes none; otherwise it follows the direction. */
export type ColorMode = "pos" | "neg" | "mono";

const GREEN = "#71bd4f";
const RED = "#e74c3c";
const DURATION = 1000;
const COUNT_STEPS = 50;
const COUNT_PAUSE = 10;

/** The counts under way, so that a newer value ends the older count. */
const counts = new WeakMap<Element, ReturnType<typeof setInterval>>();

/** The copy above each number: where one changes all the time, they would pile up. */
const copies = new WeakMap<Element, Element>();

function showText(element: Element, text: string): void {
	const first = [...element.childNodes].find((node) => node instanceof Text);
	if (first) first.data = text;
	else element.prepend(text);
}

/**
 * Shows a number that changes while people look: a coloured copy of the new value grows and fades
 * above its place.
 */
export class ValueTransitionHook implements Hook<HTMLElement> {
	prevVal: Value;

	constructor(
		readonly val: Value,
		readonly colorMode?: ColorMode,
		readonly interpolate = false,
		readonly scaleMultiplier = 1,
	) {}

	get color(): string {
		const now = Number.parseFloat(String(this.val));
		const before = Number.parseFloat(String(this.prevVal));
		if (Number.isNaN(now) || Number.isNaN(before)) return "";
		if (this.colorMode === "mono") return "";
		const isGain = this.colorMode ? this.colorMode === "pos" : now > before;
		return isGain ? GREEN : RED;
	}

	hook(element: HTMLElement, _name: string, previous?: this): void {
		this.prevVal = previous?.val;
		const hasValue = this.prevVal !== undefined && this.prevVal !== null;
		if (this.val === this.prevVal) return;
		clearInterval(counts.get(element));
		if (!hasValue || this.prevVal === "")
			element.textContent = String(this.val ?? "");
		else if (this.interpolate) this.count(element);
		else this.grow(element, DURATION);
	}

	private count(element: HTMLElement): void {
		const now = Number(this.val);
		let shown = Number(this.prevVal);
		const step = Math.max(1, Math.floor((now - shown) / COUNT_STEPS));
		const delay = COUNT_PAUSE * Math.abs(now - shown) + DURATION / 2;
		const timer = setInterval(() => {
			if (shown < now) {
				showText(element, String(shown));
				shown += step;
				return;
			}
			clearInterval(timer);
			this.grow(element, delay || DURATION);
		}, COUNT_PAUSE);
		counts.set(element, timer);
	}

	private grow(element: HTMLElement, delay: number): void {
		const text = String(this.val ?? "");
		showText(element, text);
		if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
		const copy = document.createElement("div");
		copy.textContent = text;
		copy.ariaHidden = "true";
		Object.assign(copy.style, {
			position: "absolute",
			inset: "0 0 auto",
			opacity: "0.7",
			fontWeight: "700",
			transition: `all ${DURATION}ms`,
			color: this.color,
			pointerEvents: "none",
		});
		element.style.position = "relative";
		copies.get(element)?.remove();
		copies.set(element, copy);
		element.append(copy);
		setTimeout(() => {
			copy.style.transform = `scale(${4 * this.scaleMultiplier})`;
			copy.style.opacity = "0";
		});
		setTimeout(() => copy.remove(), delay);
	}
}

/** The hook that a template puts on the element that shows a live value. */
export const valueTransition = (
	value: Value,
	colorMode?: ColorMode,
	interpolate?: boolean,
	scaleMultiplier?: number,
): ValueTransitionHook =>
	new ValueTransitionHook(value, colorMode, interpolate, scaleMultiplier);
