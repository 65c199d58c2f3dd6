/*
 * Builds the site once and prints, for the screens that the command selects, one table for a first
 * visit and one for each change, with a row per device. A visit opens a new context in every
 * round, whereas a change keeps one page per device and leaves it to prepare to bring that page
 * back. Both get their page from open, which sets viewport, slowness and network before anything
 * loads, and both reduce their rounds to a median and a best value.
 */
import type { Browser, CDPSession, Page } from "playwright-core";
import createTournament from "./create-tournament";
import dashboard from "./dashboard";
import liveResults from "./live-results";
import lobby from "./lobby";
import type { Change, Screen } from "./screen";
import { onSite } from "./site";
import teamBuilder from "./team-builder";
import wizard from "./wizard";

const screens: Record<string, Screen> = {
	"the lobby": lobby,
	"the team builder": teamBuilder,
	"the forecast of a cup": wizard,
	"the live results": liveResults,
	"the dashboard": dashboard,
	"the form of a new tournament": createTournament,
};

/** Those whose names hold a word of the command, or all of them. */
const [wanted = ""] = process.argv.slice(2);

const ROUNDS = 15;

interface Device {
	width: number;
	height: number;
	/** How many times slower it is than this machine. */
	slowness: number;
	/** Its connection; none is that of this machine. */
	network?: { latency: number; downloadThroughput: number };
}

/** In ms and bytes per second. */
const fast4G = { latency: 165, downloadThroughput: 1_012_500 };

const devices: Record<string, Device> = {
	"a desktop": { width: 1440, height: 900, slowness: 1 },
	"a slow phone with fast 4G": {
		width: 390,
		height: 844,
		slowness: 4,
		network: fast4G,
	},
};

const sum = (values: number[]) => values.reduce((all, one) => all + one, 0);

/** The median, and the best that a busy machine allowed. */
function summary(values: number[]): string {
	// Of 15 values the median is at index 7. toSorted leaves the caller's array in its own order.
	const sorted = values.toSorted((a, b) => a - b);
	const median = sorted[sorted.length >> 1] ?? Number.NaN;
	return `${median.toFixed(0)} ms (best ${sorted[0]?.toFixed(0)})`;
}

/**
 * Each call makes its own context, so no cache is shared between calls. The caller closes it
 * through the page.
 */
async function open(browser: Browser, device: Device) {
	const { width, height, network, slowness } = device;
	const context = await browser.newContext({ viewport: { width, height } });
	const page = await context.newPage();
	const devtools = await context.newCDPSession(page);
	await devtools.send("Emulation.setCPUThrottlingRate", { rate: slowness });
	// Upload gets a fifth of the download rate, here 202,500 bytes per second.
	if (network)
		await devtools.send("Network.emulateNetworkConditions", {
			offline: false,
			uploadThroughput: network.downloadThroughput / 5,
			...network,
		});
	return { page, devtools };
}

/** The processor's own time so far in ms, whatever else this machine does. */
async function workOf(devtools: CDPSession): Promise<number> {
	const { metrics } = await devtools.send("Performance.getMetrics");
	const work = metrics.find(({ name }) => name === "TaskDuration");
	// The metric is in seconds. If it is missing, NaN shows that, where 0 would pass for a result.
	return (work?.value ?? Number.NaN) * 1000;
}

/** For how long a page could not answer its visitor: what its long tasks take beyond 50 ms. */
const blockedTime = (page: Page): Promise<number> =>
	page.evaluate(async () => {
		let blocked = 0;
		// With buffered set, the observer also receives long tasks from before it existed, which
		// matters because it starts only after the page has loaded. A task of 120 ms adds 70.
		new PerformanceObserver((list) => {
			for (const { duration } of list.getEntries()) blocked += duration - 50;
		}).observe({ type: "longtask", buffered: true });
		// The entries are delivered asynchronously, so returning at once would give 0.
		await new Promise((resolve) => setTimeout(resolve, 100));
		return blocked;
	});

/** First visits, each with an empty cache. */
async function visit(browser: Browser, address: string, { content }: Screen) {
	const results: Record<string, object> = {};
	for (const [name, device] of Object.entries(devices)) {
		const shown: number[] = [];
		const blocked: number[] = [];
		const worked: number[] = [];
		for (let round = 0; round < ROUNDS; round++) {
			const { page, devtools } = await open(browser, device);
			// Has to precede the navigation, so that the metrics cover the whole load.
			await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
			await page.goto(address, { waitUntil: "commit" });
			await page.locator(content).first().waitFor();
			// The page's clock starts with its navigation, so its reading is the time since the
			// visit began.
			shown.push(await page.evaluate("performance.now()"));
			await page.waitForLoadState("networkidle");
			// Read before blockedTime, whose own script and wait would otherwise add to the page's
			// work.
			worked.push(await workOf(devtools));
			blocked.push(await blockedTime(page));
			await page.context().close();
		}
		results[name] = {
			"content after": summary(shown),
			"blocked for": summary(blocked),
			"processor time": summary(worked),
		};
	}
	return results;
}

async function change(
	browser: Browser,
	address: string,
	{ content }: Screen,
	{ prepare, run }: Change,
) {
	const results: Record<string, object> = {};
	for (const [name, device] of Object.entries(devices)) {
		const { page } = await open(browser, device);
		await page.goto(address);
		await page.locator(content).first().waitFor();
		const rounds: number[][] = [];
		// All rounds share this page, so prepare has to undo what the run before it changed. Its
		// own time is not kept.
		for (let round = 0; round < ROUNDS; round++) {
			await prepare(page);
			rounds.push(await run(page));
		}
		await page.context().close();
		// A round with frames of 20, 60 and 10 ms counts as 60 here and as 90 for all frames.
		results[name] = {
			"the longest frame": summary(rounds.map((times) => Math.max(...times))),
			"all frames": summary(rounds.map(sum)),
		};
	}
	return results;
}

await onSite(async ({ browser, services, url }) => {
	for (const [name, screen] of Object.entries(screens)) {
		if (!name.includes(wanted)) continue;
		const { address } = screen;
		// Some addresses are made from the records of the running services, so they can't be known
		// earlier.
		const page =
			url + (typeof address === "string" ? address : address(services.world));
		console.log(`A first visit to ${name}:`);
		console.table(await visit(browser, page, screen));
		for (const [title, step] of Object.entries(screen.changes ?? {})) {
			console.log(`Then ${title}:`);
			console.table(await change(browser, page, screen, step));
		}
	}
});
