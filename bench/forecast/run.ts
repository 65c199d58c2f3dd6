/**
 * What a typed score costs in a cup of 72 matches, in ms of the processor's own time. A desktop has 16
 * for a frame, and a processor that is four times slower has 50. The last score makes the play-off, too.
 */
import { measure, onStage, stopwatch } from "../stage";

const ROUNDS = 30;
const SLOWNESS = 4;

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const results: Record<string, Record<string, number>> = {};
		for (const step of await page.evaluate<string[]>("steps")) {
			const work = await measure(page, time, ROUNDS, step);
			results[step] = {
				"a desktop": Number(work.toFixed(1)),
				[`${SLOWNESS}× slower`]: Number((work * SLOWNESS).toFixed(1)),
			};
		}
		return results;
	},
);
console.log("The forecast of a cup:");
console.table(results);
