import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { type CDPSession, chromium, type Page } from "playwright-core";
import { build } from "vite";
import { sprite } from "../icons/sprite";
import { findChromium } from "../scripts/chromium.mjs";

export const median = (values: readonly number[]): number =>
	values.toSorted((a, b) => a - b)[values.length >> 1] as number;

/**
 * Takes the processor's own time for a piece of work in ms, whatever else the machine does: for scripts,
 * styles and layout, and for painting if that is wanted.
 */
export function stopwatch(devtools: CDPSession, { isPainting = false } = {}) {
	const now = async () => {
		const { metrics } = await devtools.send("Performance.getMetrics");
		const seconds = (wanted: string) =>
			metrics.find(({ name }) => name === wanted)?.value ?? Number.NaN;
		const others = isPainting ? 0 : seconds("TaskOtherDuration");
		return (seconds("TaskDuration") - others) * 1000;
	};
	return async (work: () => Promise<unknown>) => {
		const start = await now();
		await work();
		return (await now()) - start;
	};
}

/**
 * The median time that a step takes: the page's `run(step, round)`, so many rounds. What the measurement
 * needs itself, as `run` without a step shows it, is taken off.
 */
export async function measure(
	page: Page,
	time: ReturnType<typeof stopwatch>,
	rounds: number,
	step: string,
	prepare?: () => Promise<unknown>,
): Promise<number> {
	const idle: number[] = [];
	const times: number[] = [];
	for (let round = 0; round < rounds; round++)
		idle.push(await time(() => page.evaluate("run()")));
	for (let round = 0; round < rounds; round++) {
		await prepare?.();
		const run = `run(${JSON.stringify(step)}, ${round})`;
		times.push(await time(() => page.evaluate(run)));
	}
	return median(times) - median(idle);
}

async function bundle(entry: URL, directory: string): Promise<string> {
	await build({
		configFile: false,
		logLevel: "warn",
		build: {
			outDir: directory,
			emptyOutDir: true,
			lib: {
				entry: fileURLToPath(entry),
				formats: ["iife"],
				name: "bench",
				fileName: () => "page.js",
			},
		},
	});
	return join(directory, "page.js");
}

const picture =
	'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle r="9"/></svg>';

/** Runs a script in a page that holds nothing else, and what is to be measured there. */
export async function onStage<T>(
	entry: URL,
	measure: (page: Page, devtools: CDPSession) => Promise<T>,
): Promise<T> {
	const directory = await mkdtemp(join(tmpdir(), "bench-"));
	const browser = await chromium.launch({ executablePath: findChromium() });
	try {
		const script = await bundle(entry, directory);
		const page = await browser.newPage();
		page.on("pageerror", (error) => console.error(error));
		page.on("console", (message) => console.log(message.text()));
		// A page with an origin, as the library reads the browser's storage when it loads.
		await page.route("**", (route) => {
			const address = route.request().url();
			if (!address.endsWith(".svg"))
				return route.fulfill({
					contentType: "text/html",
					body: "<!doctype html>",
				});
			return route.fulfill({
				contentType: "image/svg+xml",
				headers: { "Cache-Control": "max-age=3600" },
				body: address.endsWith("/icons.svg") ? sprite() : picture,
			});
		});
		await page.goto("http://bench.localhost/");
		await page.addScriptTag({ path: script });
		const devtools = await page.context().newCDPSession(page);
		await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
		return await measure(page, devtools);
	} finally {
		await browser.close();
		await rm(directory, { recursive: true });
	}
}
