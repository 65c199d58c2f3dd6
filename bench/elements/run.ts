import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type CDPSession, chromium, type Page } from "playwright-core";
import { build } from "vite";
import { findChromium } from "../../scripts/chromium.mjs";

/** The first rounds only bring the code up to speed. */
const WARM_UP = 2;
const ROUNDS = 15;

type Times = Record<string, Record<string, number[]>>;

const median = (values: number[]): number =>
	[...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] as number;

async function bundle(directory: string): Promise<string> {
	await build({
		configFile: false,
		logLevel: "warn",
		build: {
			outDir: directory,
			emptyOutDir: true,
			lib: {
				entry: new URL("page.ts", import.meta.url).pathname,
				formats: ["iife"],
				name: "bench",
				fileName: () => "page.js",
			},
		},
	});
	return join(directory, "page.js");
}

/**
 * The processor's own time for a piece of work in ms, whatever else the machine does: scripts, styles
 * and layout, but no painting.
 */
function stopwatch(devtools: CDPSession) {
	const now = async () => {
		const { metrics } = await devtools.send("Performance.getMetrics");
		const seconds = (wanted: string) =>
			metrics.find(({ name }) => name === wanted)?.value ?? Number.NaN;
		return (seconds("TaskDuration") - seconds("TaskOtherDuration")) * 1000;
	};
	return async (work: () => Promise<unknown>) => {
		const start = await now();
		await work();
		return (await now()) - start;
	};
}

async function measureAll(page: Page, devtools: CDPSession): Promise<Times> {
	const times: Times = {};
	const time = stopwatch(devtools);
	const names = await page.evaluate<string[]>("contestants");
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

async function measure(script: string): Promise<Times> {
	const browser = await chromium.launch({ executablePath: findChromium() });
	try {
		const page = await browser.newPage();
		page.on("pageerror", (error) => console.error(error));
		page.on("console", (message) => console.log(message.text()));
		// A page with an origin, as the library reads the browser's storage when it loads.
		await page.route("**", (route) =>
			route.fulfill({ contentType: "text/html", body: "<!doctype html>" }),
		);
		await page.goto("http://bench.localhost/");
		await page.addScriptTag({ path: script });
		const devtools = await page.context().newCDPSession(page);
		await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
		return await measureAll(page, devtools);
	} finally {
		await browser.close();
	}
}

/** Prints medians in ms and, behind them, ratios to the first contestant of the row. */
function print(times: Times): void {
	const ratios: Record<string, number[]> = {};
	const rows = Object.entries(times).map(([step, byName]) => {
		const medians = Object.entries(byName).map(
			([name, values]) => [name, median(values)] as const,
		);
		const base = medians[0]?.[1] ?? 1;
		const isRow = "plain DOM" in byName;
		const cells = medians.map(([name, value]) => {
			const ratio = value / base;
			if (isRow) ratios[name] = [...(ratios[name] ?? []), ratio];
			return [name, `${value.toFixed(2)} ms  ×${ratio.toFixed(2)}`];
		});
		return [step, Object.fromEntries(cells)];
	});
	const means = Object.entries(ratios).map(([name, values]) => {
		const logs = values.reduce((sum, value) => sum + Math.log(value), 0);
		return [name, `×${Math.exp(logs / values.length).toFixed(2)}`];
	});
	console.table({
		...Object.fromEntries(rows),
		"geometric mean of the list": Object.fromEntries(means),
	});
}

const directory = await mkdtemp(join(tmpdir(), "bench-"));
try {
	print(await measure(await bundle(directory)));
} finally {
	await rm(directory, { recursive: true });
}
