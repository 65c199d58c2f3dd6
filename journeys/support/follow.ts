import { expect, type Page } from "@playwright/test";

/** A page that has asked for nothing during so many milliseconds is complete. */
const CALM = 200;

/** Presses a link to this address. */
export const follow = (page: Page, address: string) =>
	page.evaluate((address) => {
		const link = document.createElement("a");
		link.href = address;
		document.body.append(link);
		link.click();
		link.remove();
	}, address);

/** Gives a function that waits until the page has all that it asks for. */
export function watch(page: Page): () => Promise<void> {
	let open = 0;
	let last = 0;
	const count = (change: number) => () => {
		open += change;
		last = Date.now();
	};
	page.on("request", count(1));
	page.on("requestfinished", count(-1));
	page.on("requestfailed", count(-1));
	return () => {
		last = Date.now();
		return expect
			.poll(() => !open && Date.now() - last > CALM, { intervals: [50] })
			.toBe(true);
	};
}
