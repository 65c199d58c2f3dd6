import type { Scroll } from "../../atoms/scroll/scroll";
import { elastic } from "../../lib/animate";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { clamp } from "../../lib/util";
import screen from "../../services/page/screen";
import pickem from "../../services/pickem-calculation";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/scroll/scroll";
import template from "./template";

/** The strip shows the sizes of a ticket with so many rows, whatever the tournament has. */
const ROWS = 12;

/** Milliseconds in which the strip follows the ticket, and comes to rest when somebody lets it go. */
const FOLLOW = 1000;
const SNAP = 200;

const steps: Readonly<Record<string, number>> = {
	ArrowLeft: -1,
	ArrowRight: 1,
};

/**
 * The numbers of combinations that a ticket can have, as a strip that follows the ticket. A press marks
 * one of them as a limit: larger ones warn. The host sets the width.
 *
 * @attr {Number} points the ticket's present number, which stands in the middle
 * @attr {Number} limitPoint the marked one
 * @slot left what lies over the strip's beginning
 * @slot right and over its end
 */
@Component("kv")
@Template(template)
@Translation("pickem_system")
@Attribute("points", Number)
@Attribute("limitPoint", Number)
export class PickemSystem extends ComponentElement {
	declare t: Translate;
	declare points: number | undefined;
	declare limitPoint: number | undefined;

	readonly pointsList: readonly number[] = pickem.optionsList(ROWS);
	/** The strip is moving by itself. */
	autoScroll = false;

	/** Whether the mouse wheel is left to the page. */
	get isNative(): boolean {
		return screen.isDevice;
	}

	get #scroller() {
		return this.shadowRoot?.querySelector<Scroll>("i-scroll")?.iscroll;
	}

	get #cells(): HTMLElement[] {
		return [
			...(this.shadowRoot?.querySelectorAll<HTMLElement>("[value]") ?? []),
		];
	}

	/** Where the keyboard was last. */
	#reached: number | undefined;

	/** The cell that the keyboard comes to. */
	get entrance(): number {
		const known = [this.#reached, this.limitPoint, this.points].find(
			(point) => point !== undefined && this.pointsList.includes(point),
		);
		return known ?? 1;
	}

	override attached() {
		// Whoever comes with picks finds their number in the middle, without a movement.
		this.render(() => this.scrollToEl(this.getElementByPoint(this.points), 0));
	}

	pointsChange() {
		this.scrollToEl(this.getElementByPoint(this.points), FOLLOW);
	}

	getElementByPoint(point: number | undefined): HTMLElement | undefined {
		return this.#cells[this.pointsList.indexOf(point ?? 0)];
	}

	/** Brings a cell to the middle. */
	scrollToEl(cell: HTMLElement | undefined, duration = SNAP) {
		const scroller = this.#scroller;
		if (!cell || !scroller) return;
		this.autoScroll = true;
		const offset = (cell.offsetWidth - scroller.width) / 2;
		scroller.scrollToElement(cell, duration, offset, 0, elastic);
	}

	/** The cell that is nearest to the middle. */
	getPointElement(): HTMLElement | undefined {
		const cells = this.#cells;
		const { offsetWidth: width = 0 } = cells[0] ?? {};
		const x = this.#scroller?.x ?? 0;
		const place = Math.abs(Math.round((x - width / 2) / width));
		return cells[clamp(place, 1, cells.length) - 1];
	}

	/** Only the user's own scrolls come to rest at a cell. */
	scrollEnd() {
		if (this.autoScroll) this.autoScroll = false;
		else this.scrollToEl(this.getPointElement());
	}

	selectPoint(cell: Element) {
		this.limitPoint = Number(cell.textContent);
	}

	/** The strip is one stop of the keyboard, and the arrows lead on. */
	onKey(event: KeyboardEvent) {
		const step = steps[event.key];
		const cells = this.#cells;
		const place = cells.indexOf(event.target as HTMLElement);
		if (!step || place < 0) return;
		event.preventDefault();
		const next = cells[place + step];
		if (!next) return;
		next.focus();
		this.#reached = Number(next.textContent);
		this.render();
	}
}

export default factory(PickemSystem);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pickem-system": PickemSystem;
	}
}
