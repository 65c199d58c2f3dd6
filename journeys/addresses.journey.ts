/*
 * Opens addresses that only lead on elsewhere, and checks where the browser ends up and what the
 * way there leaves behind. The final address is awaited, because an address may lead on after the
 * first navigation. Other journeys cover Back, an address without a page, and addresses that carry
 * data: an affiliate's number and language end in localStorage, while a sign-in token goes to
 * another tab and must stay out of storage and requests.
 */
import { expect, test } from "./support/journey";
import { hear } from "./support/tabs";
import { goTo } from "./support/widgets";

test("short addresses lead to their pages", async ({ page, expectFailure }) => {
	// The pages look for what these addresses only make up.
	expectFailure("tournament.not_found");
	expectFailure("user.not_logged_in");
	expectFailure("GET /game/tournaments/7 404");
	const aliases = {
		"/login": "/auth/login",
		"/auth/go": "/auth/login",
		"/register": "/auth/register_account",
		"/challenge/abc.def": "/participate/abc.def/new/e30=",
		"/enter/7": "/participate/7/new/e30=",
		// The team stands in its token as text, not as a number.
		"/edit/7/42": "/participate/7/edit/eyJ0IjoiNDIifQ==",
		"/prediction-edit/3/7/42": "/predictions/3/7/edit/eyJ0IjoiNDIifQ==",
	};
	await page.goto("/");
	await expect(page).toHaveURL("/front");
	// Every alias is opened from wherever the one before it ended, so their order is also the path
	// of one long visit.
	for (const [alias, address] of Object.entries(aliases)) {
		await goTo(page, alias);
		await expect(page).toHaveURL(address);
	}
});

test("a signed-in user begins in the lobby", async ({ page, signIn }) => {
	await signIn("anna@example.com");
	await page.goto("/");
	await expect(page).toHaveURL(/\/tournaments/);
});

test.describe("Back leads away from an address that has led on by itself:", () => {
	// Only a row with an email runs signed in; elsewhere `email` is undefined and the visitor
	// stays a guest. That is why /login can end in the lobby here.
	for (const [address, target, email] of [
		["/register", "/auth/register_account"],
		["/login", /\/tournaments/, "anna@example.com"],
		["/auth/register/anna@example.com", "/signup/confirm/anna@example.com"],
		["/dashboard/911/811/2", "/predictions-dashboard/911/811"],
		["/predictions/7/1001", "/participate/1001/new/e30="],
		["/participate/972/new/e30=", "/pickem/972"],
	] as const)
		test(address, async ({ page, signIn, expectFailure }) => {
			// Nobody has to confirm an address twice.
			expectFailure("PATCH /auth/confirmations/anna@example.com");
			// A forecast has no line-up.
			expectFailure("GET /game/fantasy_teams/811");
			// A pick'em has no team to build.
			expectFailure("tournament.not_found");
			if (email) await signIn(email);
			// Gives Back a page to return to. If the address had kept its own step in the history,
			// Back would land on it and be led on again.
			await page.goto("/about");
			await goTo(page, address);
			await expect(page).toHaveURL(target);
			await page.goBack();
			await expect(page).toHaveURL("/about");
		});
});

test("an address without a page says so", async ({ page }) => {
	await page.goto("/tournaments");
	await goTo(page, "/nowhere/at-all");
	const missing = page.getByRole("heading", { name: "page not found" });
	const lobby = page.getByText("Our games");
	await expect(missing).toBeVisible();
	await expect(lobby).toBeHidden();
	await page.goBack();
	await expect(lobby).toBeVisible();
	await expect(missing).toBeHidden();
});

test("an address tells which affiliate sent the visitor", async ({ page }) => {
	const remembered = () =>
		page.evaluate(() =>
			["affiliateRequestId", "affiliateLocale", "locale"].map((key) =>
				localStorage.getItem(key),
			),
		);
	await page.goto("/about?affiliate_request_id=77&affiliate_locale=<b>");
	// Markup in place of a language ends as "en", yet the number 77 is still kept.
	expect(await remembered()).toEqual(["77", "en", "en"]);
	await page.goto("/about?affiliate_request_id=78&affiliate_locale=no");
	await expect(page.getByRole("button", { name: "Om oss" })).toBeVisible();
	expect(await remembered()).toEqual(["78", "no", "no"]);
});

test("a social sign-in's token leaves the address and reaches the tab that waits for it", async ({
	context,
	page,
	control,
}) => {
	await page.goto("/about");
	// The first tab has to listen before the second one opens, or the message could pass unheard.
	const message = await hear(page, "social:callback");
	const second = await context.newPage();
	await second.goto("/auth/go?token=a.b.c");
	// `url()` doesn't wait, so the token must have left the address by the time `goto` is done.
	expect(second.url()).toMatch(/\/auth\/go$/);
	expect(await message()).toMatchObject({ token: "a.b.c" });
	expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(
		"a.b.c",
	);
	expect(JSON.stringify(await control.requests("GET", "*"))).not.toContain(
		"a.b.c",
	);
});
