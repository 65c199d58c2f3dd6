/**
 * A tap on one of 300 prices, in ms of the processor's own time. A desktop has 16 for a frame. After 500
 * taps it may take twice as long as at first.
 */
import { measure, onStage, stopwatch } from "../stage";

const ROUNDS = 30;
const OFTEN = 500;

const results = await onStage(
	new URL("page.ts", import.meta.url),
	async (page, devtools) => {
		const time = stopwatch(devtools, { isPainting: true });
		await page.evaluate("begin()");
		const results: Record<string, string> = {};
		const take = async (name: string) => {
			results[name] = (await measure(page, time, ROUNDS, "a tap")).toFixed(1);
		};
		await take("a tap");
		await page.evaluate(`tapOften(${OFTEN})`);
		await take(`a tap after ${OFTEN}`);
		return results;
	},
);
console.log("300 prices:");
console.table(results);
