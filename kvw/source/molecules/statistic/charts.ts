import {
	ArcElement,
	CategoryScale,
	Chart,
	type ChartData,
	type ChartOptions,
	DoughnutController,
	LinearScale,
	LineController,
	LineElement,
	PointElement,
	Tooltip,
} from "chart.js";

Chart.register(
	ArcElement,
	CategoryScale,
	DoughnutController,
	LinearScale,
	LineController,
	LineElement,
	PointElement,
	Tooltip,
);

export type LineChart = Chart<"line", (number | string)[], string>;
export type DoughnutChart = Chart<"doughnut", number[], string>;

const RING = 3;
const HOVER = 7;
const GRADIENT = 300;

const still = matchMedia("(prefers-reduced-motion: reduce)");

const animation = () =>
	still.matches
		? (false as const)
		: ({ duration: 800, easing: "easeOutBounce" } as const);

/** A colour of the theme as it is on an element: a canvas knows no custom properties. */
const colorOn = (element: Element) => {
	const style = getComputedStyle(element);
	return (name: string) => style.getPropertyValue(name).trim();
};

/** Points are named by month and day, as "1224", and read as the dates in the table: "24.12". */
const dayOf = (label = "") => label.replace(/^(\d\d)(\d\d)$/, "$2.$1");

/** From left to right, over the width that a compact chart has at most. */
function stroke(canvas: HTMLCanvasElement): CanvasGradient | undefined {
	const color = colorOn(canvas);
	const gradient = canvas
		.getContext("2d")
		?.createLinearGradient(0, 0, GRADIENT, 0);
	gradient?.addColorStop(0, color("--trend") || "blue");
	gradient?.addColorStop(1, color("--trend-light") || "lightblue");
	return gradient;
}

/** The returns over time; small and bare until `expand`. */
export function lineChart(canvas: HTMLCanvasElement): LineChart {
	const color = colorOn(canvas);
	const text = color("--on-chrome");
	const ticks = { color: text, font: { size: 9 } };
	const grid = { color: color("--chrome-hover") };
	const options: ChartOptions<"line"> = {
		locale: document.documentElement.lang || "en",
		font: { family: color("--font") },
		maintainAspectRatio: false,
		animation: animation(),
		layout: { padding: { top: 5, bottom: 5 } },
		elements: {
			point: {
				radius: 0,
				hoverRadius: 0,
				hitRadius: 10,
				borderWidth: RING,
				hoverBorderWidth: RING,
				borderColor: color("--on-chrome-soft"),
				backgroundColor: text,
				hoverBorderColor: color("--on-chrome-soft"),
				hoverBackgroundColor: text,
			},
			line: {
				borderWidth: 6,
				borderCapStyle: "round",
				borderJoinStyle: "round",
				borderColor: stroke(canvas),
				fill: false,
			},
		},
		scales: {
			x: {
				display: false,
				border: { display: false },
				grid,
				ticks: {
					...ticks,
					autoSkip: true,
					maxTicksLimit: 10,
					maxRotation: 0,
					callback(value) {
						return dayOf(this.getLabelForValue(Number(value)));
					},
				},
			},
			y: {
				display: false,
				border: { display: false },
				grid: { ...grid, drawTicks: false },
				beginAtZero: true,
				ticks: { ...ticks, maxTicksLimit: 4 },
			},
		},
		plugins: {
			tooltip: {
				enabled: false,
				displayColors: false,
				backgroundColor: color("--surface-raised"),
				titleColor: color("--ink"),
				bodyColor: color("--ink"),
				caretPadding: 8,
				callbacks: {
					title: ([point]) => dayOf(point?.label),
					label: ({ parsed }) => `${parsed.y}%`,
				},
			},
		},
	};
	return new Chart(canvas, {
		type: "line",
		data: { labels: [], datasets: [] },
		options,
	});
}

/** A share as an open arch, whose ends lie just below the middle. */
export const doughnutChart = (canvas: HTMLCanvasElement): DoughnutChart =>
	new Chart(canvas, {
		type: "doughnut",
		data: { labels: [], datasets: [] },
		options: {
			maintainAspectRatio: false,
			animation: animation(),
			layout: { padding: { left: 10, right: 10 } },
			cutout: "92%",
			rotation: -99,
			circumference: 198,
			elements: { arc: { borderWidth: 0 } },
			plugins: { tooltip: { enabled: false } },
		},
	});

/** Shows the line chart with its axes and the values under the pointer, or without. */
export function expand(chart: LineChart, isWide: boolean): void {
	const { elements, plugins, scales } = chart.options;
	for (const axis of Object.values(scales ?? {}))
		if (axis) axis.display = isWide;
	if (plugins?.tooltip) plugins.tooltip.enabled = isWide;
	if (elements?.point) elements.point.hoverRadius = isWide ? HOVER : 0;
	chart.update();
	chart.resize();
}

/** Puts other data into a chart. */
export function show<C extends LineChart | DoughnutChart>(
	chart: C,
	data: C["data"],
): void {
	// A host may still fill the charts of a card that has left the page.
	if (!chart.canvas) return;
	chart.data = data as ChartData<never, never, never>;
	chart.update();
}
