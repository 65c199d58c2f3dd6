import { mkdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { chromium } from "playwright-core";
import { createServer } from "vite";
import { findChromium } from "./chromium.mjs";
import { root } from "./settings.mjs";

// Draws the pictures of www/assets anew, from the sheet in www/pictures.
const server = await createServer({
	root,
	configFile: false,
	logLevel: "error",
	server: { port: 0, watch: null, hmr: false },
});
await server.listen();
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({
	viewport: { width: 1400, height: 1200 },
	deviceScaleFactor: 2,
});
page.on("pageerror", (error) => console.error(error));
await page.goto(`${server.resolvedUrls?.local[0]}www/pictures/index.html`);
await page.waitForSelector("[data-ready]", { timeout: 10_000 });

for (const figure of await page.locator("figure").all()) {
	const name = (await figure.getAttribute("data-file")) ?? "";
	const path = join(root, "www/assets", name);
	await mkdir(dirname(path), { recursive: true });
	if (name.endsWith(".svg")) await writeFile(path, await figure.innerHTML());
	else if (name.endsWith(".jpg"))
		await figure.screenshot({ path, type: "jpeg", quality: 80 });
	else await figure.screenshot({ path, omitBackground: true });
	console.log(name);
}
await browser.close();
await server.close();
