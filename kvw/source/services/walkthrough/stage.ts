import { animate, type Easing } from "../../lib/animate";
import create, { type Guide } from "../../molecules/guide/guide";
import { isDrawn } from "../overlays/focus";
import { openLayer } from "../overlays/layer";
import screen from "../page/screen";
import { darkness, lighten } from "./darkness";
import { placementOf } from "./placement";
import type { TourStep } from "./progress";

const LAYER = "7000";
const CATCHER_LAYER = "7002";
const SCROLL_TIME = 500;

const easeInOutQuad: Easing = (time) =>
	time < 0.5 ? 2 * time ** 2 : 1 - 2 * (1 - time) ** 2;

const stop = (event: Event) => event.stopPropagation();

/**
 * The step that is on screen: the page lies in the dark, the step's element in the light, and a guide
 * box beside it.
 */
export abstract class Stage {
	/** The step that this page has shown last. */
	stepIndex = 0;
	overlay?: HTMLElement | undefined;
	/** The latest step's element, if it has one, and its guide box. */
	focusElement?: HTMLElement | undefined;
	guide?: Guide | undefined;
	/** The same as long as they are on screen. */
	lastFocusElement?: HTMLElement | undefined;
	lastGuide?: Guide | undefined;
	/** Lies over the element, and takes the presses that are meant for it. */
	redirectEl?: HTMLElement | undefined;

	/** Covers the page, once there is a guide box that leads on. */
	#cover?: (() => void) | undefined;
	/** Take back what goes on while the step is on screen. */
	#ends: (() => void)[] = [];

	constructor(readonly steps: readonly TourStep[]) {}

	abstract next(): unknown;
	abstract prev(): unknown;
	abstract pause(): unknown;
	abstract targetEelement(): unknown;

	getStepItem(number: number): TourStep | undefined {
		return this.steps.find(({ stepNumber }) => stepNumber === number);
	}

	/** The first element that matches, looked for in shadow trees, too. */
	getDomSelector(
		root: Element | null | undefined,
		selector: string,
	): HTMLElement | undefined {
		if (!root) return undefined;
		if (root.matches(selector)) return root as HTMLElement;
		for (const child of [
			...root.children,
			...(root.shadowRoot?.children ?? []),
		]) {
			const found = this.getDomSelector(child, selector);
			if (found) return found;
		}
		return undefined;
	}

	/** What a step speaks of. Nobody can look at what isn't drawn. */
	#elementOf({ element }: TourStep): HTMLElement | undefined {
		const found = this.getDomSelector(document.body, element);
		return found && isDrawn(found) ? found : undefined;
	}

	/** Whether a step is on screen as it would be shown now. */
	isShown(step: TourStep): boolean {
		return (
			this.lastGuide?.stepNumber === step.stepNumber &&
			this.lastFocusElement === this.#elementOf(step)
		);
	}

	render(): void {
		const step = this.getStepItem(this.stepIndex);
		if (!step) return;
		const element = this.#elementOf(step);
		this.focusElement = element;
		if (element) this.#ends.push(Stage.highlightElement(element));
		const guide = create({ ...step, stepCount: this.steps.length });
		guide.addEventListener("guide:next", () => this.next());
		guide.addEventListener("guide:prev", () => this.prev());
		guide.addEventListener("guide:pause", () => this.pause());
		guide.addEventListener("guide:target", () => this.targetEelement());
		this.guide = guide;
		document.body.append(guide);
		this.lastGuide = guide;
		this.lastFocusElement = element;
		this.#cover = () => {
			this.showOverlay();
			if (element && step.isCovered)
				this.renderRedirectElement(element, step.isClickable);
			const pressed = step.isClickable ? element : undefined;
			this.#ends.push(
				openLayer(
					guide,
					(how) => (how === "escape" ? this.pause() : this.clear()),
					{
						beside: pressed,
						focus: () => pressed ?? guide,
						isPageFree: true,
						isOfPage: true,
					},
				),
			);
		};
		this.#follow();
	}

	/** Keeps light and guide box with the element while the page scrolls, changes or gets another size. */
	#follow(): void {
		const place = () => {
			if (screen.isDevice) this.clear();
			else this.calculatePosition();
		};
		const options = { capture: true, passive: true };
		addEventListener("scroll", place, options);
		addEventListener("resize", place);
		// Also tells when the guide box has been drawn.
		const watch = new ResizeObserver(place);
		for (const one of [document.body, this.guide, this.focusElement])
			if (one) watch.observe(one);
		this.#ends.push(() => {
			removeEventListener("scroll", place, options);
			removeEventListener("resize", place);
			watch.disconnect();
		});
	}

	clear(): void {
		this.#cover = undefined;
		for (const end of this.#ends.splice(0)) end();
		this.hideElement();
		this.removeRedirectElement();
		this.hideOverlay();
		this.removeGuide();
	}

	showOverlay(): void {
		if (this.overlay) return;
		this.overlay = darkness();
		document.body.append(this.overlay);
	}

	hideOverlay(): void {
		this.overlay?.remove();
		this.overlay = undefined;
	}

	/** Brings an element to the middle of the window, and raises it. The result ends its way there. */
	static highlightElement(element: HTMLElement): () => void {
		const top =
			element.getBoundingClientRect().top -
			document.body.getBoundingClientRect().top;
		const half = innerHeight / 2;
		const end = Stage.animateScrollTo(top > half ? top - half : 0, SCROLL_TIME);
		Stage.#raise(element);
		return end;
	}

	static #raise({ style }: HTMLElement): void {
		style.position = "relative";
		style.zIndex = LAYER;
	}

	static animateScrollTo(target: number, time: number): () => void {
		const start = scrollY;
		return animate({
			time,
			easing: easeInOutQuad,
			draw: (part) =>
				scrollTo({
					left: 0,
					top: start + part * (target - start),
					behavior: "instant",
				}),
		});
	}

	renderRedirectElement(element: HTMLElement, isClickable = false): void {
		const { height, width } = element.getBoundingClientRect();
		const catcher = document.createElement("div");
		Object.assign(catcher.style, {
			position: "absolute",
			top: "0",
			left: "0",
			width: `${width}px`,
			height: `${height}px`,
			zIndex: CATCHER_LAYER,
		});
		element.append(catcher);
		this.redirectEl = catcher;
		if (!isClickable) {
			catcher.addEventListener("click", stop);
			return;
		}
		// At the element itself: a key presses that, and not what lies over it.
		const goOn = () => this.next();
		const options = { capture: true, once: true };
		element.addEventListener("click", goOn, options);
		this.#ends.push(() => element.removeEventListener("click", goOn, options));
	}

	removeRedirectElement(): void {
		this.redirectEl?.remove();
		this.redirectEl = undefined;
	}

	hideElement(): void {
		const { style } = this.lastFocusElement ?? {};
		style?.removeProperty("position");
		style?.removeProperty("z-index");
		this.lastFocusElement = undefined;
	}

	removeGuide(): void {
		this.lastGuide?.remove();
		this.lastGuide = undefined;
	}

	/** Places the guide box beside the element, or in the middle of the window, and shows it. */
	calculatePosition(): void {
		const { focusElement, guide } = this;
		// Before it has been drawn, it would fit anywhere.
		if (!guide?.offsetHeight) return;
		const cover = this.#cover;
		this.#cover = undefined;
		cover?.();
		const { overlay } = this;
		if (focusElement && overlay) {
			Stage.#raise(focusElement);
			lighten(overlay, focusElement);
			const place = placementOf(
				focusElement.getBoundingClientRect(),
				guide.getBoundingClientRect(),
				{ width: innerWidth, height: innerHeight },
			);
			if (place) {
				guide.className = place.name;
				guide.style.top = `${place.top}px`;
				guide.style.left = `${place.left}px`;
			}
		}
		guide.className ||= "center";
		guide.style.opacity = "1";
	}
}
