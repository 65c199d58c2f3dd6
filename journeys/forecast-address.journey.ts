/*
 * Checks that a forecast for a cup lives in the address of its page, and so outlasts a reload, a
 * detour to the cashier and being passed on. Three of the tests count the finished steps through
 * FILLED_IN before and after moving about. The others look at a single typed digit, and at
 * addresses whose entry doesn't fit.
 */
import type { Page } from "@playwright/test";
import { fillIn, fillInSteps } from "./support/forecast";
import { expect, test } from "./support/journey";

const FILLED_IN = "kv-prediction-games .steps .done";

test("a forecast stays in its address, and Back leads to where one came from", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// Gives the history a page to return to. A single goBack reaches it below, so the picks and
	// the reload have added no steps of their own.
	await page.goto("/notifications");
	await page.goto("/predictions/2/921");
	const steps = page.locator(".steps .step");
	await fillInSteps(page, 0, 2);
	await expect(page.locator(FILLED_IN)).toHaveCount(3);
	await page.reload();
	await expect(page.locator(FILLED_IN)).toHaveCount(3);
	await page.goBack();
	await expect(page).toHaveURL(/\/notifications$/);
	await page.goto("/predictions/2/921");
	// Waits until the steps are drawn, as a count of zero finished ones would also hold on an
	// empty page.
	await expect(steps).toHaveCount(4);
	await expect(page.locator(FILLED_IN)).toHaveCount(0);
});

test("who can't afford an entry is led to the cashier, and keeps the forecast", async ({
	page,
	signIn,
	expectFailure,
}) => {
	expectFailure("POST /game/predictions 422");
	await signIn("oscar@example.com");
	await page.goto("/predictions/2/921");
	await fillIn(page);
	// Finds each prompt by its question, so that the Yes of the first isn't taken for that of the
	// second.
	const asked = (text: string) =>
		page.locator("kv-prompt", { hasText: text }).getByText("Yes");
	const enter = async () => {
		await page.locator("kv-prediction-games .submit").click();
		await asked("Enter for ₹5.5?").click();
		await asked("Put some money in now?").click();
	};
	// Listens before the clicks, because a window that opens earlier would be missed.
	const cashier = page.waitForEvent("popup");
	await enter();
	await expect(await cashier).toHaveURL(/\/cashier/);
	await expect(page.locator(FILLED_IN)).toHaveCount(4);

	// Browsers inside of apps open no other window.
	await page.evaluate(() => {
		// A blocked window also gives null. The cashier then opens in the same tab, and Back has
		// to bring the forecast with it.
		window.open = () => null;
	});
	await enter();
	await expect(page).toHaveURL(/\/cashier/);
	await page.goBack();
	await expect(page.locator(FILLED_IN)).toHaveCount(4);
});

test("a reload keeps the digit that was just typed", async ({ page }) => {
	await page.goto("/predictions/2/921");
	const field = page.locator(".score-field input").first();
	await expect(page).toHaveURL(/\/new\/(?!e30)/);
	// Taken only once the address has settled, so that the next change can come from nothing but
	// the typed digit.
	const empty = page.url();
	await field.fill("1");
	await expect(page).not.toHaveURL(empty);
	await field.fill("7");
	// Reloads without waiting for the address to take up the 7, which is the point of this test.
	await page.reload();
	await expect(field).toHaveValue("7");
});

test("what somebody passes on while he changes his forecast becomes one's own, and never changes his", async ({
	openAs,
}) => {
	const marcus = await openAs("marcus@example.com");
	await marcus.goto("/prediction-edit/2/922/922");
	await expect(marcus.locator(FILLED_IN)).toHaveCount(3);
	// The address grows long because it holds the forecast itself; copied too early, the link
	// would lack it.
	await expect(marcus).toHaveURL(/.{500}/);
	const link = marcus.url();
	const button = (page: Page) => page.locator("kv-prediction-games .submit");
	// The button's text tells the two cases apart: "Save changes" alters an entry, "Enter for"
	// makes a new one.
	await expect(button(marcus)).toHaveText(/Save changes/);

	const anna = await openAs("anna@example.com");
	await anna.goto(link);
	await expect(anna).toHaveURL(/\/predictions\/2\/922\/new\//);
	await expect(anna.locator(FILLED_IN)).toHaveCount(3);
	await expect(button(anna)).toHaveText(/Enter for/);

	// The same in his own hands, where the address promises a new one.
	await marcus.goto(link.replace("/edit/", "/new/"));
	await expect(marcus.locator(FILLED_IN)).toHaveCount(3);
	await expect(button(marcus)).toHaveText(/Enter for/);
});

test("who wants to change his forecast is never sold another one", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// A link with what stood behind it, somebody else's entry, one of another cup, and none.
	for (const entry of ["821”", "821", "922", "0"]) {
		await page.goto(`/prediction-edit/2/921/${entry}`);
		await expect(page.getByText("There is no such forecast.")).toBeVisible();
		await expect(page.locator("kv-prediction-games .submit")).toHaveCount(0);
	}
});
