/**
 * What live messages cost those who watch, in ms of the processor's own time. A live message that
 * changes one golfer of 156 may cost a tenth of the table's first drawing.
 */
import { measure, onStage, stopwatch } from "../stage";

const ROUNDS = 20;

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		await page.setViewportSize({ width: 1440, height: 900 });
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const results: Record<string, object> = {};
		let first: number | undefined;
		for (const step of await page.evaluate<string[]>("steps")) {
			const clear = async () =>
				step.includes("first drawing") && page.evaluate("clear()");
			const work = await measure(page, time, ROUNDS, step, clear);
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
