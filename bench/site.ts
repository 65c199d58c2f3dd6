import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, chromium } from "playwright-core";
import { build } from "vite";
import { type Services, start } from "../sandbox/start";
import { findChromium } from "../scripts/chromium.mjs";
import { useStandIns } from "../scripts/settings.mjs";
import { serveSite } from "../scripts/site.mjs";

interface Site {
	browser: Browser;
	/** The site's address, without a slash at its end. */
	url: string;
	services: Services;
}

/** Builds the site, and runs what is to be measured there. Its match day stands still. */
export async function onSite(
	measure: (site: Site) => Promise<void>,
): Promise<void> {
	const folder = await mkdtemp(join(tmpdir(), "bench-"));
	useStandIns();
	await build({ logLevel: "error", build: { outDir: folder } });
	const services = await start({ speed: 0 });
	const port = Number(new URL(services.url).port);
	const site = await serveSite({ folder, services: port });
	const browser = await chromium.launch({ executablePath: findChromium() });
	try {
		await measure({ browser, url: site.url, services });
	} finally {
		await browser.close();
		site.close();
		await services.stop();
		await rm(folder, { recursive: true });
	}
}
