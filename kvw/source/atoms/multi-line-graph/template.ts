import { $, type VNode } from "../../lib/template";
import type { Dot, Picture } from "./chart";
import type { MultiLineGraph } from "./multi-line-graph";
import css from "./style.css?inline";

function tooltip(graph: MultiLineGraph): VNode {
	const { tip, isTipShown } = graph;
	return $(
		"div",
		{
			class: ["tooltip", isTipShown && "shown"],
			style: tip && {
				"--_left": `${tip.left}px`,
				top: `${tip.top - 28}px`,
				background: graph.colorOf(tip.dot.series),
			},
			"aria-hidden": "true",
		},
		tip && [
			graph.xText(tip.dot.value[0]),
			$("br"),
			$("b", {}, [graph.yText(tip.dot.value[1])]),
		],
	);
}

const circle = (graph: MultiLineGraph, { series, left, top }: Dot): VNode =>
	$("circle", {
		class: "circle",
		r: 4,
		cx: left,
		cy: top,
		style: { fill: graph.colorOf(series) },
	});

function titles(graph: MultiLineGraph): (VNode | undefined)[] {
	const { xAxisLabel, yAxisLabel, space } = graph;
	const { width, height } = graph.plot;
	return [
		xAxisLabel
			? $(
					"text",
					{ class: "axis-label", x: width / 2, y: height + space.top + 20 },
					[xAxisLabel],
				)
			: undefined,
		yAxisLabel
			? $(
					"text",
					{
						class: "axis-label",
						transform: "rotate(-90)",
						x: -height / 2,
						y: 10 - space.left,
						dy: "1em",
					},
					[yAxisLabel],
				)
			: undefined,
	];
}

/** The values for those who can't see the lines. */
const description = (graph: MultiLineGraph, { lines }: Picture): string =>
	lines
		.flat()
		.filter((dot) => !!dot)
		.map(({ value: [x, y] }) => `${graph.xText(x)}: ${graph.yText(y)}`)
		.join(", ");

function drawing(graph: MultiLineGraph): VNode | undefined {
	const { chart, picture, size, space } = graph;
	if (!chart || !picture) return undefined;
	const { lines } = picture;
	return $(
		"svg",
		{
			viewBox: `0 0 ${size.width} ${size.height}`,
			preserveAspectRatio: "xMidYMid meet",
			style: { "--_unit": graph.unit },
			role: "img",
			"aria-label": description(graph, picture),
			"(pointerdown)": !graph.noDots && ((event) => graph.point(event)),
			"(pointermove)": !graph.noDots && ((event) => graph.point(event)),
			"(pointerleave)": !graph.noDots && (() => graph.leave()),
		},
		[
			$("g", { transform: `translate(${space.left + 10},${space.top})` }, [
				chart.axes(picture, graph),
				titles(graph),
				lines.map((dots, index) =>
					$("path", {
						class: `line n${index}`,
						d: chart.pathOf(dots),
						style: {
							stroke: graph.colorOf(index),
							opacity: index === 0 && graph.hideBaseline ? 0 : 1,
						},
					}),
				),
				!graph.noDots && lines.flat().map((dot) => dot && circle(graph, dot)),
			]),
		],
	);
}

export default (graph: MultiLineGraph) => [
	$("style", {}, [css]),
	$("section", {}, [
		!graph.noDots && graph.picture && tooltip(graph),
		drawing(graph),
	]),
];
