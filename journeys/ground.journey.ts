import { expect, test } from "./support/journey";

test("the website opens with its texts", async ({ page }) => {
	await page.goto("/");
	await expect(page.locator("main")).toContainText("Kelvane");
});
