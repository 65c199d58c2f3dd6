import { expect, type Page } from "@playwright/test";

/** Leaves all that is open on each step of a cup to chance. */
export async function fillIn(page: Page): Promise<void> {
	const steps = page.locator(".steps .step");
	await expect(steps).toHaveCount(4);
	// Who goes on to the second one is told by the tables of the first.
	for (const place of [0, 2, 3]) {
		await steps.nth(place).click();
		await page.getByText("Fill in the rest").click();
	}
	await expect(page.locator(".steps .done")).toHaveCount(4);
}
