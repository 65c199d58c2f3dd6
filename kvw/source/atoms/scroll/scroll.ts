import { afterLayout } from "../../lib/after-layout";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import emitter from "../../services/emitter";
import { type Point, Scroller } from "./scroller";
import template from "./template";

export type { Scroller } from "./scroller";

/** How long the wheel rests when a scroll with it is over. */
const WHEEL_PAUSE = 200;

/** A slot brings content from elsewhere, which is taken to have links or buttons. */
const FOCUSABLE =
	"a[href], button, input, select, textarea, [tabindex], kv-link, slot";

/**
 * Scrolls its content by touch, wheel and a dragged mouse. The browser does the scrolling.
 *
 * The property `iscroll` moves the content and tells where it stands: see `Scroller`.
 *
 * @attr {String} direction "horizontal", "vertical" or "carousel" (one page at a time); vertical
 * when absent
 * @attr {Boolean} disabled lays the content out without scrolling
 * @attr {Boolean} native leaves the mouse wheel to the page
 * @attr {String} snap "true": a horizontal scroller comes to rest at the beginning of a child;
 * any other text is a selector of the children to rest at
 * @fires scrollStart when the user begins to move the content; only with a direction
 * @fires scrollEnd when a movement is over; only with a direction
 * @cssprop --scroll-overflow, --scroll-overflow-y how the box treats what does not fit
 * @cssprop --scroll-min-height
 * @cssprop --scroll-position, --scroll-scroller-align-items, --scroll-scroller-width of the moving
 * content of a horizontal scroller
 */
@Component("i")
@Template(template)
@Attribute("direction", String)
@Attribute("disabled", Boolean)
@Attribute("native", Boolean)
@Attribute("snap", String)
export class Scroll extends ComponentElement {
	declare direction: string | undefined;
	declare disabled: boolean;
	declare native: boolean;
	declare snap: string | undefined;
	declare fires: { scrollStart: null; scrollEnd: null };

	/** None before the element is attached, nor while it is disabled. */
	iscroll?: Scroller;

	#observer = new MutationObserver(() => {
		this.measure();
		this.render();
	});
	#wheelPause?: ReturnType<typeof setTimeout>;

	get isHorizontal(): boolean {
		return this.direction === "horizontal" || this.direction === "carousel";
	}

	/** The selector of the children at which the content comes to rest. */
	get stops(): string | undefined {
		if (!this.isHorizontal) return undefined;
		const isEach = this.direction === "carousel" || this.snap === "true";
		return isEach ? "*" : this.snap || undefined;
	}

	/** Whether the keyboard comes into the content, which then scrolls along. */
	get hasFocusable(): boolean {
		return this.querySelector(FOCUSABLE) !== null;
	}

	override attached() {
		this.#start();
		this.#observer.observe(this, { childList: true, subtree: true });
		this.whileAttached(() => {
			this.iscroll?.leave();
			this.#observer.disconnect();
		});
	}

	disabledChange() {
		if (this.disabled) {
			this.iscroll?.destroy();
			this.iscroll = undefined;
		} else this.#start();
	}

	#start() {
		if (this.disabled) return;
		if (this.iscroll) this.iscroll.comeBack();
		else this.iscroll = this.#build();
	}

	measure() {
		afterLayout(this, () => this.iscroll?.refresh());
	}

	#build(): Scroller | undefined {
		const wrapper =
			this.shadowRoot?.querySelector<HTMLElement>(".scroll-wrapper");
		if (!wrapper) return undefined;
		const { stops } = this;
		const scroller = new Scroller(wrapper, {
			axis: this.isHorizontal ? "x" : "y",
			stops: stops ? () => this.#children(stops) : undefined,
		});
		if (this.isHorizontal || this.direction === "vertical")
			for (const name of ["scrollStart", "scrollEnd"] as const)
				scroller.on(name, () => this.emit(name));
		this.iscroll = scroller;
		emitter.emit("iScrollReady");
		return scroller;
	}

	#children(selector: string): Element[] {
		const slot = this.shadowRoot?.querySelector("slot");
		const children = slot?.assignedElements({ flatten: true }) ?? [];
		return children.filter((child) => child.matches(selector));
	}

	/** Scrolls to a node of the content, and centres it when asked. */
	scrollToNode(node?: Element | null, center = false, speed = 500) {
		const { iscroll } = this;
		if (!iscroll || !node) return;
		iscroll.refresh();
		const { width, height } = node.getBoundingClientRect();
		const offset: Point = { x: 0, y: 0 };
		if (center && this.direction === "horizontal")
			offset.x = (width - iscroll.width) / 2;
		if (center && this.direction === "vertical")
			offset.y = (height - iscroll.height) / 2;
		iscroll.scrollToElement(node, speed, offset.x, offset.y);
	}

	/** Whether the wheel, which points up and down, moves the content sideways. */
	get turnsWheel(): boolean {
		return this.direction === "horizontal" && !this.native;
	}

	turn(event: WheelEvent) {
		const { iscroll } = this;
		const { deltaX, deltaY } = event;
		// A page that scrolls already goes on.
		if (!iscroll || !event.cancelable || event.ctrlKey) return;
		if (Math.abs(deltaX) > Math.abs(deltaY)) return;
		// At its end the page scrolls on.
		if (deltaY > 0 ? iscroll.x - 1 < iscroll.maxScrollX : iscroll.x > -1)
			return;
		event.preventDefault();
		if (this.#wheelPause === undefined) iscroll.grab();
		iscroll.drag(iscroll.x - deltaY, 0);
		clearTimeout(this.#wheelPause);
		this.#wheelPause = setTimeout(() => {
			this.#wheelPause = undefined;
			iscroll.release();
		}, WHEEL_PAUSE);
	}
}

export default factory(Scroll);

declare global {
	interface HTMLElementTagNameMap {
		"i-scroll": Scroll;
	}
}
