/*
 * Measures the contestants in the page and prints the medians as a table. `measureAll` drives the
 * page with `start`, `prepare` and `run` and collects the times by step and contestant; `print`
 * turns them into medians and ratios. Only `run` is timed, so preparing a step and collecting
 * garbage stay out of the figures.
 */
import type { CDPSession, Page } from "playwright-core";
import { median, onStage, stopwatch } from "../stage";

/** The first rounds only bring the code up to speed. */
const WARM_UP = 2;
const ROUNDS = 15;

type Times = Record<string, Record<string, number[]>>;

async function measureAll(page: Page, devtools: CDPSession): Promise<Times> {
	const times: Times = {};
	const time = stopwatch(devtools);
	const names = await page.evaluate<string[]>("contestants");
	// Rounds -2 and -1 are measured but not kept, so 15 values remain for each step of a
	// contestant.
	for (let round = -WARM_UP; round < ROUNDS; round++) {
		for (const [index, name] of names.entries()) {
			await page.evaluate(`start(${index})`);
			await devtools.send("HeapProfiler.collectGarbage");
			let step = await page.evaluate<string | undefined>("prepare()");
			while (step) {
				const value = await time(() => page.evaluate("run()"));
				times[step] ??= {};
				const own = (times[step] as Times[string]) ?? {};
				own[name] ??= [];
				if (round >= 0) own[name].push(value);
				step = await page.evaluate<string | undefined>("prepare()");
			}
		}
	}
	return times;
}

/** Prints medians in ms and, behind them, ratios to the first contestant of the row. */
function print(times: Times): void {
	const ratios: Record<string, number[]> = {};
	const rows = Object.entries(times).map(([step, byName]) => {
		const medians = Object.entries(byName).map(
			([name, values]) => [name, median(values)] as const,
		);
		const base = medians[0]?.[1] ?? 1;
		// Steps that plain DOM lacks are left out of the means, as their ratios have another base.
		const isRow = "plain DOM" in byName;
		const cells = medians.map(([name, value]) => {
			const ratio = value / base;
			if (isRow) ratios[name] = [...(ratios[name] ?? []), ratio];
			return [name, `${value.toFixed(2)} ms  ×${ratio.toFixed(2)}`];
		});
		return [step, Object.fromEntries(cells)];
	});
	const means = Object.entries(ratios).map(([name, values]) => {
		// Averaging logarithms gives the geometric mean: ratios of 2 and 8 come out as ×4.00 and
		// not as 5.
		const logs = values.reduce((sum, value) => sum + Math.log(value), 0);
		return [name, `×${Math.exp(logs / values.length).toFixed(2)}`];
	});
	console.table({
		...Object.fromEntries(rows),
		"geometric mean of the list": Object.fromEntries(means),
	});
}

print(await onStage(new URL("page.ts", import.meta.url), measureAll));
