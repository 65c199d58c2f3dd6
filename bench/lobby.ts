import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, chromium } from "playwright-core";
import { build } from "vite";
import { start } from "../sandbox/start";
import { findChromium } from "../scripts/chromium.mjs";
import { serveSite } from "../scripts/site.mjs";

const ROUNDS = 25;

interface Device {
	width: number;
	height: number;
	/** How many times slower it is than this machine. */
	slowness: number;
}

const devices: Record<string, Device> = {
	"a desktop": { width: 1440, height: 900, slowness: 1 },
	"a desktop, slowed four times": { width: 1440, height: 900, slowness: 4 },
	"a phone, slowed four times": { width: 390, height: 844, slowness: 4 },
};

interface Choice {
	category: string;
	count: number;
}

/** Chooses a category of the lobby and takes the time of each frame until its rows are there. */
async function show({ shadowRoot }: Element, { category, count }: Choice) {
	const table = shadowRoot?.querySelector("kv-tournament-list");
	shadowRoot?.querySelector<HTMLElement>(`kv-tab.${category}`)?.click();
	const times: number[] = [];
	while (table?.shadowRoot?.querySelectorAll("kv-row").length !== count) {
		const time = await new Promise<number>((resolve) =>
			requestAnimationFrame(() => {
				const begin = performance.now();
				// The message arrives when the frame is painted.
				const { port1, port2 } = new MessageChannel();
				port1.onmessage = () => resolve(performance.now() - begin);
				port2.postMessage("");
			}),
		);
		times.push(time);
	}
	return times;
}

const sum = (values: number[]) => values.reduce((all, one) => all + one, 0);

/** The median, and the best that a busy machine allowed. */
function summary(values: number[]): string {
	const [best = 0, ...others] = values.sort((a, b) => a - b);
	const median = others[others.length >> 1] ?? best;
	return `${median.toFixed(1)} ms (best ${best.toFixed(1)})`;
}

async function measure(browser: Browser, site: string, device: Device) {
	const { width, height, slowness } = device;
	const page = await browser.newPage({ viewport: { width, height } });
	await page.goto(`${site}/tournaments`);
	// The sport with the longest list.
	await page.getByRole("button", { name: "Football" }).click();
	await page.locator("kv-tournament-list kv-row").nth(29).waitFor();
	const devtools = await page.context().newCDPSession(page);
	await devtools.send("Emulation.setCPUThrottlingRate", { rate: slowness });

	const lobby = page.locator("kv-tournaments");
	const rounds: number[][] = [];
	for (let round = 0; round < ROUNDS; round++) {
		await lobby.evaluate(show, { category: "pickemGames", count: 1 });
		rounds.push(
			await lobby.evaluate(show, { category: "adminCreated", count: 30 }),
		);
	}
	await page.close();
	return {
		"the longest frame": summary(rounds.map((times) => Math.max(...times))),
		"all frames": summary(rounds.map(sum)),
	};
}

const folder = await mkdtemp(join(tmpdir(), "bench-"));
await build({ logLevel: "error", build: { outDir: folder } });
const services = await start({ speed: 0 });
const port = Number(new URL(services.url).port);
const site = await serveSite({ folder, services: port });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
	const results: Record<string, object> = {};
	for (const [name, device] of Object.entries(devices))
		results[name] = await measure(browser, site.url, device);
	console.log(
		"A category of 30 tournaments, drawn with all that is beside it:",
	);
	console.table(results);
} finally {
	await browser.close();
	site.close();
	await services.stop();
	await rm(folder, { recursive: true });
}
