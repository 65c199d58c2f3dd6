import { animate } from "../../lib/animate";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import dates from "../../services/texts/dates";
import type { Dot, Picture, Plot, Point } from "./chart";
import template from "./template";

export type { Point } from "./chart";

interface Margins {
	top: number;
	right: number;
	bottom: number;
	left: number;
}

const TICKS = 6;

/** Room for a label of each axis, in px. */
const LABEL = { width: 60, height: 20 };

/** How far from a dot, in px, the pointer still means it. */
const REACH = 24;

/** The dot that the pointer is at, with the pointer's place in the element. */
interface Tip {
	dot: Dot;
	left: number;
	top: number;
}

/**
 * Draws series of numbers as lines on common axes: `init(false, [[[1, 5.5], [2, 5.7]]])` once
 * `multiLineGraph:attached` came, and again whenever the data change.
 *
 * Sizes are in the drawing's own units: it fills the width that it gets.
 *
 * @attr {Number} width 960 when absent, with the margins
 * @attr {Number} height 500 when absent, with the margins
 * @attr {JSON} margins {top, right, bottom, left}, 25 each when absent
 * @attr {String} x-axis-label
 * @attr {String} y-axis-label
 * @attr {String} x-axis-prefix, x-axis-suffix around each value of the axis
 * @attr {String} y-axis-prefix, y-axis-suffix
 * @attr {Number} x-tick-amount about how many; as many as there is room for, but 6 at most, when absent
 * @attr {Number} y-tick-amount the same
 * @attr {Number} transition-duration of the change to new data, in ms
 * @attr {Boolean} default-line-colors ten colours that differ in place of the theme's
 * @attr {Boolean} no-dots no points and no values at the pointer
 * @fires multiLineGraph:attached when the graph can draw
 * @fires multiLineGraph:loadError when it never will
 * @cssprop --multi-line-graph-line-color-0, … of each series
 * @cssprop --multi-line-graph-axis-font-size, --multi-line-graph-axis-font-weight
 * @cssprop --multi-line-graph-axis-text-color, --multi-line-graph-axis-domain-color
 * @cssprop --multi-line-graph-label-text-color
 * @cssprop --multi-line-graph-axis-tooltip-color
 */
@Component("kv")
@Template(template)
@Attribute("width", Number)
@Attribute("height", Number)
@Attribute("margins", JSON)
@Attribute("x-axis-label", String)
@Attribute("y-axis-label", String)
@Attribute("x-axis-prefix", String)
@Attribute("x-axis-suffix", String)
@Attribute("y-axis-prefix", String)
@Attribute("y-axis-suffix", String)
@Attribute("x-tick-amount", Number)
@Attribute("y-tick-amount", Number)
@Attribute("transition-duration", Number)
@Attribute("default-line-colors", Boolean)
@Attribute("no-dots", Boolean)
export class MultiLineGraph extends ComponentElement {
	declare width: number | undefined;
	declare height: number | undefined;
	declare margins: unknown;
	declare xAxisLabel: string | undefined;
	declare yAxisLabel: string | undefined;
	declare xAxisPrefix: string | undefined;
	declare xAxisSuffix: string | undefined;
	declare yAxisPrefix: string | undefined;
	declare yAxisSuffix: string | undefined;
	declare xTickAmount: number | undefined;
	declare yTickAmount: number | undefined;
	declare transitionDuration: number | undefined;
	declare defaultLineColors: boolean;
	declare noDots: boolean;
	declare fires: {
		"multiLineGraph:attached": null;
		"multiLineGraph:loadError": null;
	};

	/** The part that draws, which comes with the first graph of the page. */
	chart?: typeof import("./chart");
	picture?: Picture;
	tip?: Tip;
	isTipShown = false;
	hideBaseline = false;
	/** How many of the drawing's units make one px on the screen. */
	unit = 1;

	size = { width: 960, height: 500 };
	space: Margins = { top: 25, right: 25, bottom: 25, left: 25 };

	#stop = () => {};
	#resize = new ResizeObserver(([entry]) => {
		this.unit = this.size.width / (entry?.contentRect.width || this.size.width);
		this.render();
	});

	get plot(): Plot {
		const { width, height } = this.size;
		const { top, right, bottom, left } = this.space;
		const inner = width - left - right;
		const tall = height - top - bottom;
		const fitting = (length: number, label: number) =>
			Math.min(TICKS, Math.floor(length / this.unit / label));
		return {
			width: inner,
			height: tall,
			xTickAmount: this.xTickAmount || fitting(inner, LABEL.width),
			yTickAmount: this.yTickAmount || fitting(tall, LABEL.height),
		};
	}

	override async attached() {
		const { width = 960, height = 500 } = this;
		this.size = { width, height };
		this.space = { ...this.space, ...(this.margins as Partial<Margins>) };
		this.#resize.observe(this);
		this.whileAttached(() => {
			this.#resize.disconnect();
			this.#stop();
		});
		try {
			this.chart = await this.load();
			this.emit("multiLineGraph:attached");
		} catch (error) {
			console.error("kv-multi-line-graph:", error);
			this.emit("multiLineGraph:loadError");
		}
	}

	protected load(): Promise<typeof import("./chart")> {
		return import("./chart");
	}

	/** Draws the series; the first one sets the range of the x-axis, and its line can be hidden. */
	init(hideBaseline: boolean, series?: readonly (readonly Point[])[]) {
		if (!this.chart || !series?.[0]) return;
		this.render(() => {
			this.hideBaseline = hideBaseline;
			this.#show(this.chart?.picture(series, this.plot));
		});
	}

	#show(next?: Picture) {
		const { chart, picture: before } = this;
		this.#stop();
		this.isTipShown = false;
		if (chart && before && next && this.transitionDuration) {
			this.#stop = animate({
				time: this.transitionDuration,
				draw: (part) => {
					this.picture = chart.between(before, next, part);
					this.render();
				},
			});
			return;
		}
		this.picture = next;
		this.render();
	}

	xText(value: number): string {
		return `${this.xAxisPrefix ?? ""}${value}${this.xAxisSuffix ?? ""}`;
	}

	yText(value: number): string {
		return `${this.yAxisPrefix ?? ""}${value}${this.yAxisSuffix ?? ""}`;
	}

	colorOf(series: number): string | undefined {
		return this.defaultLineColors
			? this.chart?.paletteColor(series)
			: `var(--multi-line-graph-line-color-${series}, var(--primary-ink))`;
	}

	/** Shows the values of the dot next to the pointer. */
	point(event: PointerEvent) {
		const plot = (event.currentTarget as Element).querySelector("g");
		const matrix = plot?.getScreenCTM()?.inverse();
		if (!matrix) return;
		const { x, y } = new DOMPoint(event.clientX, event.clientY).matrixTransform(
			matrix,
		);
		const distance = ({ left, top }: Dot) => Math.hypot(left - x, top - y);
		const dots = (this.picture?.lines.flat() ?? []).filter((dot) => !!dot);
		const [nearest] = dots.sort((a, b) => distance(a) - distance(b));
		this.isTipShown = !!nearest && distance(nearest) < REACH * this.unit;
		if (nearest && this.isTipShown) {
			const { left, top } = this.getBoundingClientRect();
			this.tip = {
				dot: nearest,
				left: event.clientX - left,
				top: event.clientY - top,
			};
		}
		this.render();
	}

	leave() {
		this.isTipShown = false;
		this.render();
	}

	/** Reads "2027-02-01T18:30:00.000Z". */
	parseTime(text: string): Date {
		return new Date(text);
	}

	/** Writes "1 February 2027", in the page's language. */
	formatTime(date: Date): string {
		return dates(date).format("D MMMM YYYY");
	}
}

export default factory(MultiLineGraph);

declare global {
	interface HTMLElementTagNameMap {
		"kv-multi-line-graph": MultiLineGraph;
	}
}
