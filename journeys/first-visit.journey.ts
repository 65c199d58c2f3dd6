import { expect, test } from "./support/journey";

/** What tells that the page has all that it asks for. */
const pages = {
	"/front": "kv-lumora-landing dd:text('₹')",
	"/tournaments": "kv-tournament-list kv-row",
	"/tournaments/cricket/admin_created/all/open": "kv-tournament-list kv-row",
	"/live-results": "kv-results .score",
};

for (const [address, sign] of Object.entries(pages))
	test(`${address} finds what the host page has asked for`, async ({
		page,
		control,
	}) => {
		await page.goto(address);
		await page.locator(sign).first().waitFor();
		// Nothing is left over, and nothing was asked for again.
		expect(await page.evaluate(() => globalThis.headStart?.size)).toBe(0);
		const requests = await control.requests("GET", "/game/*");
		const paths = requests.map(({ path }) => path).sort();
		expect(paths).toContain("/game/translations/en");
		expect(paths).toEqual([...new Set(paths)]);
	});
