/*
 * Draws line graphs from made-up prices and points. `graph` creates the element and hands it its
 * series once it is attached; the first example calls `init` again on the same element to change
 * the range. The series are arrays of [x, y] pairs, in which an undefined y stands for a round
 * without a value.
 */
import "../../kvw/source/atoms/button/button";
import multiLineGraph, {
	type Point,
} from "../../kvw/source/atoms/multi-line-graph/multi-line-graph";
import { e } from "../../kvw/source/lib/e";
import type { Control } from "../control";

/**
 * The keys run from 0 to 37, hence the shift to rounds 1 to 38.
 */
const rounds = [...Array(38).keys()].map((index) => index + 1);
/**
 * Round 12 leaves a gap inside the line. The others are rounded to one decimal: round 1 gives
 * 67.38, then 67, then 6.7.
 */
const prices: Point[] = rounds.map((round) => [
	round,
	round === 12 ? undefined : Math.round(65 + 12 * Math.sin(round / 5)) / 10,
]);
/**
 * Begins only at round 4, then rises by 0.1 at each multiple of nine: 6.2 up to round 8, 6.3 from
 * round 9.
 */
const seasonPrices: Point[] = rounds.map((round) => [
	round,
	round < 4 ? undefined : 6.2 + Math.floor(round / 9) / 10,
]);

function graph(attributes: object, isHidden: boolean, series: Point[][]) {
	const element = multiLineGraph(attributes);
	element.style.cssText =
		"--multi-line-graph-line-color-0: var(--danger-ink); --multi-line-graph-line-color-1: var(--info-ink)";
	// The listener is in place before the caller gets the element, so the event of attaching it
	// cannot be missed.
	element.addEventListener("multiLineGraph:attached", () =>
		element.init(isHidden, series),
	);
	return element;
}

const small = {
	width: 450,
	height: 150,
	xAxisPrefix: "GW ",
	yAxisSuffix: "m",
	transitionDuration: 300,
};

export default {
	title: "Line graph",
	examples: {
		"Prices of a player": () => {
			const element = graph(small, false, [prices, seasonPrices]);
			const button = e("kv-button", "Last ten rounds");
			let isAll = true;
			button.addEventListener("click", () => {
				// Flipped first, so the label below names the view that the next click will bring,
				// not the one now shown.
				isAll = !isAll;
				button.textContent = isAll ? "Last ten rounds" : "All rounds";
				// Index 28 is round 29, which leaves rounds 29 to 38. Both series are cut alike
				// and keep the same rounds.
				const from = isAll ? 0 : 28;
				element.init(false, [prices.slice(from), seasonPrices.slice(from)]);
			});
			return e("div", [element, button]);
		},
		"Hidden baseline, without dots": () =>
			graph({ ...small, noDots: true }, true, [prices, seasonPrices]),
		"Titles and the ten colours": () =>
			graph(
				{
					width: 450,
					height: 250,
					defaultLineColors: true,
					xAxisLabel: "Round",
					yAxisLabel: "Points",
					margins: { top: 25, right: 25, bottom: 50, left: 65 },
				},
				false,
				rounds
					.slice(0, 10)
					.map((series) =>
						rounds.slice(0, 8).map((round) => [round, series * 10 + round * 3]),
					),
			),
	},
} satisfies Control;
