/*
 * Renders each figure of the picture sheet in a headless Chromium and saves it under www/assets. A
 * Vite server on a free port delivers the sheet, and one page at double pixel density serves every
 * step: the screenshots, the WebP conversion and the letters that end up as JSON in the sandbox.
 * The browser and the server close last, since all of these steps draw on that page.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { chromium } from "playwright-core";
import { createServer } from "vite";
import { findChromium } from "./chromium.mjs";
import { drawLetters } from "./letters.mjs";
import { root } from "./settings.mjs";

/** The pictures of the front page, which also come in the smaller format that browsers prefer. */
const FRONT = /^banner|cricket-icon|pic_\d/;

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
// Screenshots must wait for this mark; without it within ten seconds the script fails.
await page.waitForSelector("[data-ready]", { timeout: 10_000 });

/** @param {Buffer} png */
const toWebp = async (png) => {
	// The function runs inside the page, where the canvas encodes the WebP, so the picture travels
	// in and out as a data URL.
	const address = await page.evaluate(
		async (source) => {
			const image = new Image();
			image.src = source;
			await image.decode();
			const canvas = document.createElement("canvas");
			canvas.width = image.width;
			canvas.height = image.height;
			canvas.getContext("2d")?.drawImage(image, 0, 0);
			return canvas.toDataURL("image/webp", 0.85);
		},
		`data:image/png;base64,${png.toString("base64")}`,
	);
	// Only what follows the comma of "data:image/webp;base64,…" is the picture.
	return Buffer.from(address.split(",")[1] ?? "", "base64");
};

for (const figure of await page.locator("figure").all()) {
	const name = (await figure.getAttribute("data-file")) ?? "";
	const path = join(root, "www/assets", name);
	await mkdir(dirname(path), { recursive: true });
	if (name.endsWith(".svg")) await writeFile(path, await figure.innerHTML());
	else if (name.endsWith(".jpg"))
		await figure.screenshot({ path, type: "jpeg", quality: 80 });
	else {
		// The screenshot writes the PNG itself and also returns its bytes, which the WebP is made
		// from.
		const png = await figure.screenshot({ path, omitBackground: true });
		if (FRONT.test(name))
			await writeFile(path.replace(".png", ".webp"), await toWebp(png));
	}
	console.log(name);
}

const letters = join(root, "sandbox/pictures/letters.json");
await writeFile(
	letters,
	`${JSON.stringify(await drawLetters(page), null, "\t")}\n`,
);
await browser.close();
await server.close();
