/*
 * Drives the card as its host does: waits for `chart:ready`, then fills figures and charts through
 * the setters that came with it. The tests cover the sums shown, opening and closing the returns,
 * and a card that leaves the page and comes back. Chart state is read from the Chart.js objects,
 * since a canvas has no text to query.
 */
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import statistic from "../../../../sandbox/texts/en/statistic.json";
import "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import type { ReadyCharts, Statistic, Stats } from "./statistic";
import "./statistic";

beforeAll(() =>
	useTexts({ statistic, currency: { amount: "{currency}{amount}" } }),
);

/** A card with what it has given to its host, each time. */
async function card() {
	const given: ReadyCharts[] = [];
	const take = (event: Event) => given.push(event as Event & ReadyCharts);
	// Must listen before the card is placed, because the event comes by itself after attachment.
	// It is caught at the document, and its fields are read off the event itself.
	document.addEventListener("chart:ready", take);
	onTestFinished(() => document.removeEventListener("chart:ready", take));
	const element = await place<Statistic>("<kv-statistic></kv-statistic>");
	await vi.waitFor(() => expect(given).toHaveLength(1));
	return { element, given, ready: given[0] as ReadyCharts };
}

const texts = (element: Statistic, selector = ".amount") =>
	[...(element.shadowRoot?.querySelectorAll(selector) ?? [])].map((one) =>
		one.textContent?.trim(),
	);

const stats = (paid: number, rake: number, won: number, itm = 0): Stats => ({
	tournamentsCount: 3,
	itm,
	totalBuyIn: paid,
	totalRake: rake,
	totalPayout: won,
});

// In the third row 199 came back of 180 + 20, which is -0.5 and has to read "-1%". In the last, 0
// / 0 must end as "0%". The buy-ins are shown without the rake.
test.each([
	[stats(90, 10, 150, 0.456), ["46%", "50%", "€90", "€150"]],
	[stats(90, 10, 0), ["0%", "-100%", "€90", "€0"]],
	[stats(180, 20, 199, 1), ["100%", "-1%", "€180", "€199"]],
	[stats(0, 0, 0), ["0%", "0%", "€0", "€0"]],
])("of %j the card says %j", async (figures, shown) => {
	const { element, ready } = await card();
	expect(texts(element)).toEqual([]);
	ready.setStatData(figures);
	await vi.waitFor(() => expect(texts(element)).toEqual(shown));
	expect(texts(element, ".played")).toEqual(["Tournaments played 3"]);
});

test("the returns open and close, and keep what was drawn", async () => {
	const { element, ready } = await card();
	const { lineChart } = ready.charts;
	ready.setLineChartData({
		labels: ["1224", "0102"],
		datasets: [{ data: [7, -9] }],
	});
	const looks = () => ({
		axes: Object.values(lineChart.scales).map(({ options }) => options.display),
		tips: lineChart.tooltip?.options.enabled,
		width: lineChart.width,
		canvas: lineChart.canvas.isConnected,
	});
	const small = looks();
	// Without this the comparison after closing could pass with a chart that was open all along.
	expect(small).toMatchObject({ axes: [false, false], tips: false });
	const toggle = async () => {
		element.shadowRoot?.querySelector<HTMLElement>(".toggle")?.click();
		await frames(4);
	};
	await toggle();
	await vi.waitFor(() =>
		expect(looks()).toEqual({
			axes: [true, true],
			tips: true,
			width: 600,
			canvas: true,
		}),
	);
	// The data went in before the opening, so these labels also show that the same chart was kept.
	expect(lineChart.scales.x?.ticks.map(({ label }) => label)).toEqual([
		"24.12",
		"02.01",
	]);
	await toggle();
	await vi.waitFor(() => expect(looks()).toEqual(small));
});

test("a card that comes back has new charts", async () => {
	const { element, given, ready } = await card();
	const parent = element.parentElement;
	element.remove();
	// The host still holds the setters of the old charts; calling one now must do nothing rather
	// than throw.
	ready.setDoughnutData({ labels: [], datasets: [{ data: [5, 95] }] });
	parent?.append(element);
	await vi.waitFor(() => expect(given).toHaveLength(2));
	expect(given[1]?.charts.lineChart).not.toBe(ready.charts.lineChart);
	const { doughnutChart } = given[1]?.charts ?? ready.charts;
	given[1]?.setDoughnutData({ labels: [], datasets: [{ data: [30, 70] }] });
	given[1]?.setDoughnutData({ labels: [], datasets: [{ data: [100] }] });
	// One arc is left of two: the second call replaces the data and does not add to it.
	expect(doughnutChart.getDatasetMeta(0).data).toHaveLength(1);
});
