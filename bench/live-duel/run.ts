/**
 * What the panel of a live duel costs every second, in ms of the processor's own time. With 50,000 records
 * in the store it may cost twice as much as with 2,000.
 */
import { measure, onStage, stopwatch } from "../stage";

const ROUNDS = 15;
const STORES = [2_000, 50_000];

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const redraws = await page.evaluate<number>("redraws");
		const results: Record<string, Record<string, string>> = {};
		for (const records of STORES) {
			await page.evaluate(`fillStore(${records})`);
			for (const step of await page.evaluate<string[]>("steps")) {
				const work = await measure(page, time, ROUNDS, step);
				results[step] ??= {};
				results[step][`${records} records`] = (work / redraws).toFixed(2);
			}
		}
		return results;
	},
);
console.log("A live duel:");
console.table(results);
