import { expect, type Page } from "@playwright/test";

/** Leaves all that is open on some steps of a cup to chance. */
export async function fillInSteps(
	page: Page,
	...places: number[]
): Promise<void> {
	const steps = page.locator(".steps .step");
	await expect(steps).toHaveCount(4);
	for (const place of places) {
		await steps.nth(place).click();
		// Until then the button is that of the step before.
		await expect(steps.nth(place)).toHaveAttribute("aria-current", "step");
		await page.getByText("Fill in the rest").click();
	}
}

/** The same for the whole cup. */
export async function fillIn(page: Page): Promise<void> {
	// Who goes on to the second one is told by the tables of the first.
	await fillInSteps(page, 0, 2, 3);
	await expect(page.locator(".steps .done")).toHaveCount(4);
}
