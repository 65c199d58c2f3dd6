import { scaleLinear } from "d3-scale";
import { schemeTableau10 } from "d3-scale-chromatic";
import { line } from "d3-shape";
import { $, type VNode } from "../../lib/template";

/** One point of a series. Without a value, or with zero, the line has a gap there. */
export type Point = readonly [x: number, y?: number | null];

type Range = readonly [from: number, to: number];

/** A point with a value, and where it stands in the plot. */
export interface Dot {
	series: number;
	value: readonly [x: number, y: number];
	left: number;
	top: number;
}

/** What a chart shows at a moment. */
export interface Picture {
	x: Range;
	y: Range;
	xTicks: number[];
	yTicks: number[];
	/** One list for each series, with a gap where a point has no value. */
	lines: (Dot | undefined)[][];
}

export interface Plot {
	width: number;
	height: number;
	xTickAmount: number;
	yTickAmount: number;
}

interface Axes {
	plot: Plot;
	xText(value: number): string;
	yText(value: number): string;
}

const hasValue = (point: Point): point is readonly [number, number] =>
	Boolean(point[1]);

/** Lays series out in a plot; the first one sets the range of the x-axis. */
export function picture(
	series: readonly (readonly Point[])[],
	plot: Plot,
): Picture | undefined {
	const [first, last] = [series[0]?.[0], series[0]?.at(-1)];
	const values = series.flatMap((points) =>
		points.filter(hasValue).map(([, y]) => y),
	);
	if (!first || !last || values.length === 0) return undefined;
	const x = scaleLinear([first[0], last[0]], [0, plot.width]);
	const y = scaleLinear(
		[Math.min(...values), Math.max(...values)],
		[plot.height, 0],
	);
	const isWhole = series[0]?.every((point) => Number.isInteger(point[0]));
	return {
		x: x.domain() as [number, number],
		y: y.domain() as [number, number],
		// Nothing lies between two rounds.
		xTicks: x
			.ticks(plot.xTickAmount)
			.filter((tick) => !isWhole || Number.isInteger(tick)),
		yTicks: y.ticks(plot.yTickAmount),
		lines: series.map((points, index) =>
			points.map((point) =>
				hasValue(point)
					? {
							series: index,
							value: point,
							left: x(point[0]),
							top: y(point[1]),
						}
					: undefined,
			),
		),
	};
}

const mix = (from: number, to: number, part: number): number =>
	from + (to - from) * part;

const mixRange = (from: Range, to: Range, part: number): Range => [
	mix(from[0], to[0], part),
	mix(from[1], to[1], part),
];

/** A picture on the way from one to the next: new points grow out of the last old one. */
export function between(from: Picture, to: Picture, part: number): Picture {
	return {
		...to,
		x: mixRange(from.x, to.x, part),
		y: mixRange(from.y, to.y, part),
		lines: to.lines.map((dots, index) => {
			const before = from.lines[index] ?? dots;
			const last = before.findLast(Boolean);
			return dots.map((dot, place) => {
				const old = before[place] ?? last ?? dot;
				return (
					dot &&
					old && {
						...dot,
						left: mix(old.left, dot.left, part),
						top: mix(old.top, dot.top, part),
					}
				);
			});
		}),
	};
}

export const paletteColor = (series: number): string =>
	schemeTableau10[series % schemeTableau10.length] as string;

const path = line<Dot | undefined>(
	(dot) => dot?.left ?? 0,
	(dot) => dot?.top ?? 0,
).defined(Boolean);

export const pathOf = (dots: (Dot | undefined)[]): string => path(dots) ?? "";

/** Both axes with their grid lines. */
export function axes({ x, y, xTicks, yTicks }: Picture, labels: Axes): VNode[] {
	const { width, height } = labels.plot;
	const left = scaleLinear(x, [0, width]);
	const top = scaleLinear(y, [height, 0]);
	// While the ranges change, some values are still outside.
	const isInside =
		([from, to]: Range) =>
		(tick: number) =>
			tick >= from && tick <= to;
	return [
		$("g", { class: "x axis", transform: `translate(0,${height})` }, [
			$("line", { class: "domain", x2: width }),
			xTicks
				.filter(isInside(x))
				.map((tick) =>
					$("g", { class: "tick", transform: `translate(${left(tick)},0)` }, [
						$("line", { y2: -height }),
						$("text", { y: 10, dy: "0.71em" }, [labels.xText(tick)]),
					]),
				),
		]),
		$("g", { class: "y axis" }, [
			$("line", { class: "domain", y2: height }),
			yTicks
				.filter(isInside(y))
				.map((tick) =>
					$("g", { class: "tick", transform: `translate(0,${top(tick)})` }, [
						$("line", { x2: width }),
						$("text", { x: -10, dy: "0.32em" }, [labels.yText(tick)]),
					]),
				),
		]),
	];
}
