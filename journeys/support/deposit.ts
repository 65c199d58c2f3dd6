import { expect, type Locator, type Page } from "@playwright/test";

export const cashier = (page: Page): Locator =>
	page.locator("zxt-cashier-page");

/** What tells how a payment stands. */
export const card = (page: Page): Locator =>
	page.locator("kv-transaction-request-status");

const wizard = (page: Page): Locator => page.locator("kv-deposit");

/** Opens the cashier's deposit wizard at this method's amount. */
export async function chooseMethod(page: Page, name: string): Promise<Locator> {
	await page.goto("/cashier");
	await cashier(page)
		.getByRole("button", { name: "Deposit", exact: true })
		.click();
	const methods = wizard(page).locator("kv-payment-provider");
	await expect(methods).toHaveCount(3);
	await methods.filter({ hasText: name }).click();
	return wizard(page);
}

/** Goes on from the amount of a "Neteller" deposit to the last press before 20 are paid. */
export async function enterTwenty(page: Page, code = "123456") {
	const next = wizard(page).getByText("Continue", { exact: true });
	await wizard(page).getByText("₹20", { exact: true }).click();
	await next.click();
	await wizard(page)
		.getByLabel("Your account there")
		.fill("marcus@example.com");
	await wizard(page).getByLabel("Verification code").fill(code);
	return { next, notice: wizard(page).getByRole("alert") };
}

/** Sends a deposit of 20, whatever becomes of it. */
export async function payTwenty(page: Page) {
	await chooseMethod(page, "Neteller");
	const entered = await enterTwenty(page);
	await entered.next.click();
	return entered;
}
