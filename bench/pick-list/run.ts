/**
 * What people do with the pick list of 500 players, in ms of the processor's own time. A desktop has 16
 * for a frame. With a processor that is four times slower a pick, a captain and a letter have 50, and
 * another position has 100. The players of other tournaments must cost nothing.
 */
import { measure, onStage, stopwatch } from "../stage";

const ROUNDS = 30;
const OTHERS = 10;
const SLOWNESS = 4;

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const results: Record<string, Record<string, number>> = {};
		for (const others of [0, OTHERS]) {
			await page.evaluate(`fillStore(${others})`);
			for (const step of await page.evaluate<string[]>("steps")) {
				const work = await measure(page, time, ROUNDS, step);
				const name = others ? `${step}, ${others} other tournaments` : step;
				results[name] = {
					"a desktop": Number(work.toFixed(1)),
					[`${SLOWNESS}× slower`]: Number((work * SLOWNESS).toFixed(1)),
				};
			}
		}
		return results;
	},
);
console.log("The pick list:");
console.table(results);
