/**
 * What live messages cost those who watch, in ms of the processor's own time. A live message that
 * changes one golfer of 156 may cost a tenth of the table's first drawing.
 */
import type { Page } from "playwright-core";
import { median, onStage, stopwatch } from "../stage";

const ROUNDS = 20;

async function measure(
	page: Page,
	time: ReturnType<typeof stopwatch>,
	step?: string,
): Promise<number> {
	const times: number[] = [];
	for (let round = 0; round < ROUNDS; round++) {
		if (step?.includes("first drawing")) await page.evaluate("clear()");
		times.push(
			await time(() => page.evaluate(`run(${JSON.stringify(step)}, ${round})`)),
		);
	}
	return median(times);
}

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		await page.setViewportSize({ width: 1440, height: 900 });
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const results: Record<string, object> = {};
		let first: number | undefined;
		for (const step of await page.evaluate<string[]>("steps")) {
			const idle = await measure(page, time);
			const work = (await measure(page, time, step)) - idle;
			first ??= work;
			results[step] = {
				ms: Number(work.toFixed(1)),
				"of the first drawing": `${((work / first) * 100).toFixed(0)} %`,
			};
		}
		return results;
	},
);
console.log("Live messages:");
console.table(results);
