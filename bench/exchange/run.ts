/**
 * The exchange with 40 books, while others place orders without a pause: no frame may take over 50 ms.
 * Then a digit is typed into an order, which may draw that one form again and nothing else.
 */
import type { Page } from "playwright-core";
import { watchFrames } from "../live-dashboard/in-page";
import { onSite } from "../site";
import { median } from "../stage";

const DURATION = 5000;
const PAUSE = 25;
const SLOW = 50;

/** Counts what draws itself from now on, by its tag. */
const countDrawings = (page: Page) =>
	page.evaluate(() => {
		const drawn: Record<string, number> = {};
		Reflect.set(globalThis, "drawn", drawn);
		for (const tag of ["create-odds-exchange", "exchange-book"]) {
			const { prototype } = customElements.get(`kv-${tag}`) ?? HTMLElement;
			const draw = Reflect.get(prototype, "callTemplate");
			Reflect.set(prototype, "callTemplate", function (this: Element) {
				drawn[tag] = (drawn[tag] ?? 0) + 1;
				return draw.call(this);
			});
		}
	});

await onSite(async ({ browser, url, services: { world } }) => {
	const page = await browser.newPage();
	await page.goto(`${url}/moxley-exchange/7`);
	await page.locator("kv-create-odds-exchange .cell").first().waitFor();
	await page.waitForLoadState("networkidle");

	const frames = page.evaluate(watchFrames, DURATION);
	const news = setInterval(() => world.toAll("exchange:reload"), PAUSE);
	const times = await frames;
	clearInterval(news);
	console.table([
		{
			books: await page.locator("kv-exchange-book").count(),
			frames: times.length,
			[`over ${SLOW} ms`]: times.filter((time) => time > SLOW).length,
			median: Math.round(median(times)),
			longest: Math.round(Math.max(...times)),
		},
	]);

	await page.waitForLoadState("networkidle");
	await page.locator(".cell.best").first().click();
	const stake = page.locator(".order input").last();
	await stake.focus();
	await countDrawings(page);
	await stake.press("7");
	await page.evaluate(() => new Promise(requestAnimationFrame));
	console.log("Drawn by a digit:", await page.evaluate("drawn"));
});
