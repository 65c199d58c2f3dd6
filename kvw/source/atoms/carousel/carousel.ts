import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import "../scroll/scroll";
import type { Scroller } from "../scroll/scroll";
import type { Point } from "../scroll/scroller";
import template from "./template";

/** By then the slides have their sizes. */
const SETTLING_TIME = 200;

/**
 * Shows its children one at a time; the next one comes by a swipe, an arrow or the arrow keys.
 *
 * @attr {Number} duration
 * @attr {Boolean} disabled no page indicators
 * @fires iscrollChanged {iscroll} once the carousel can be moved
 * @cssprop --carousel-width the element's own
 * @cssprop --carousel-arrow-display "none" hides the arrows
 * @cssprop --indicator-width, --indicator-height, --indicator-active-width, --indicator-margin
 * @cssprop --indicator-background-color, --indicator-active-background-color
 * @cssprop --indicator-color, --indicator-weight of the number
 */
@Component("kv")
@Template(template)
@Translation("carousels")
@Attribute("duration", Number)
@Attribute("disabled", Boolean)
export class Carousel extends ComponentElement {
	declare t: Translate;
	declare duration: number | undefined;
	declare disabled: boolean;
	declare fires: { iscrollChanged: { iscroll: Scroller } };

	iscroll?: Scroller;

	get pages(): Point[][] | undefined {
		return this.iscroll?.pages;
	}

	override attached() {
		const iscroll = this.shadowRoot?.querySelector("i-scroll")?.iscroll;
		this.iscroll = iscroll;
		if (!iscroll) return;
		this.listen(iscroll, "refresh", () => this.render());
		const settling = setTimeout(() => {
			iscroll.refresh();
			this.emit("iscrollChanged", { iscroll });
		}, SETTLING_TIME);
		this.whileAttached(() => clearTimeout(settling));
	}

	isActivePage([first]: Point[]): boolean {
		return first?.x === this.iscroll?.currentPage.x;
	}

	changePage(index: number) {
		this.iscroll?.goToPage(index, 0);
		this.render();
	}

	/** Moves by pages: -1 to the previous one. */
	step(pages: number) {
		if (pages < 0) this.iscroll?.prev();
		else this.iscroll?.next();
		this.render();
	}

	/** Whether there is a page in that direction. */
	canStep(pages: number): boolean {
		const { iscroll } = this;
		return Boolean(iscroll?.pages[iscroll.currentPage.pageX + pages]);
	}
}

export default factory(Carousel);

declare global {
	interface HTMLElementTagNameMap {
		"kv-carousel": Carousel;
	}
}
