/*
 * Checks the SVG of a graph of known size, so that the expected coordinates can be worked out by
 * hand. The graph helper attaches an element and waits for its drawing part; draw then hands it
 * series and lets frames pass. The tests cover paths and ticks, the change to new data, the
 * pointer and a failed load.
 */
import { expect, test, vi } from "vitest";
import { expectAccessible, frames } from "../../lib/testing";
import multiLineGraph, {
	type MultiLineGraph,
	type Point,
} from "./multi-line-graph";

const baseline: Point[] = [
	[1, 5],
	[2, 5.5],
	[3, 6],
];
const second: Point[] = [
	[1, undefined],
	[2, 5.2],
	[3, 5.2],
];

/** A graph of 450 by 150 px, whose plot measures 400 by 100. */
async function graph(attributes = {}): Promise<MultiLineGraph> {
	const element = multiLineGraph({ width: 450, height: 150, ...attributes });
	// As wide as its drawing, so one unit is one px, on which tick amounts and the pointer's reach
	// depend.
	element.style.width = "450px";
	const attached = new Promise((resolve) =>
		element.addEventListener("multiLineGraph:attached", resolve),
	);
	document.body.replaceChildren(element);
	// Too early on purpose: without the chart, init returns and nothing is drawn later either.
	element.init(false, [baseline]);
	await attached;
	await frames();
	expect(find(element, "svg")).toHaveLength(0);
	return element;
}

async function draw(
	element: MultiLineGraph,
	series: Point[][],
	hideBaseline = false,
) {
	element.init(hideBaseline, series);
	await frames(4);
}

const find = (element: MultiLineGraph, selector: string): Element[] => [
	...(element.shadowRoot?.querySelectorAll(selector) ?? []),
];
const paths = (element: MultiLineGraph) =>
	find(element, ".line").map((line) => line.getAttribute("d"));
const texts = (element: MultiLineGraph, selector: string) =>
	find(element, selector).map((text) => text.textContent);

test("series share the axes, and leave gaps where they have no value", async () => {
	const element = await graph({ xAxisPrefix: "GW ", yAxisSuffix: "m" });
	await draw(element, [baseline, second]);
	expect(find(element, "svg")[0]?.getAttribute("viewBox")).toBe("0 0 450 150");
	expect(find(element, "g")[0]?.getAttribute("transform")).toBe(
		"translate(35,25)",
	);
	// Both series share y from 5 to 6 over 100 units, so 5.2 stands at 80; the second starts at x
	// 200 because its first point has no value.
	expect(paths(element)).toEqual(["M0,100L200,50L400,0", "M200,80L400,80"]);
	expect(find(element, "circle")).toHaveLength(5);
	// Ticks at 1.5 and 2.5 are dropped, since each x of the first series is whole.
	expect(texts(element, ".x text")).toEqual(["GW 1", "GW 2", "GW 3"]);
	expect(texts(element, ".y text").at(-1)).toBe("6m");
	await expectAccessible(element);
});

test("new data move the lines that are there, and lines of series that are gone go", async () => {
	const element = await graph({ transitionDuration: 1000 });
	await draw(element, [baseline, second]);
	const [line] = find(element, ".line");
	// The zero leaves a gap, but its x of 5 still ends the axis, so 4 lands at 300. That new point
	// starts from the old last one at 400, which is why the line's end is caught between the two.
	element.init(true, [[...baseline, [4, 7], [5, 0]]]);
	await vi.waitFor(() => {
		const end = Number(paths(element)[0]?.match(/.*L([\d.]+)/)?.[1]);
		expect(end > 300 && end < 400).toBe(true);
	});
	await vi.waitFor(
		() => expect(paths(element)).toEqual(["M0,100L100,75L200,50L300,0"]),
		5000,
	);
	expect(find(element, ".line")).toEqual([line]);
	expect(getComputedStyle(line as Element).opacity).toBe("0");

	// Another player's prices must not stay.
	await draw(element, [[]]);
	// Without points there is no next picture, so the old one goes at once in spite of the
	// transition.
	expect(find(element, "svg")).toEqual([]);
});

test.each([false, true])(
	"the pointer at a dot shows its values, unless there are no dots: %s",
	async (noDots) => {
		const element = await graph({ xAxisPrefix: "GW ", noDots });
		await draw(element, [baseline], true);
		const [svg] = find(element, "svg");
		const { left = 0, top = 0 } = svg?.getBoundingClientRect() ?? {};
		const point = (x: number, y: number) =>
			svg?.dispatchEvent(
				new PointerEvent("pointermove", {
					clientX: left + 35 + x,
					clientY: top + 25 + y,
				}),
			);
		// About 3.6 px from the dot at 200,50 and so within the reach of 24; the text is "GW 2"
		// and "5.5" run together. The next place is over 100 px from its nearest dot.
		point(203, 52);
		await frames();
		expect(texts(element, ".shown")).toEqual(noDots ? [] : ["GW 25.5"]);
		point(100, 0);
		await frames();
		expect(texts(element, ".shown")).toEqual([]);
	},
);

test("a graph that can't draw says so", async () => {
	vi.spyOn(console, "error").mockImplementation(() => {});
	const element = multiLineGraph();
	// Replaces load before the element is attached, because attaching calls it.
	Object.assign(element, { load: () => Promise.reject(new Error("offline")) });
	const failed = new Promise((resolve) =>
		document.addEventListener("multiLineGraph:loadError", resolve),
	);
	document.body.replaceChildren(element);
	expect(await failed).toBeDefined();
	vi.restoreAllMocks();
});
