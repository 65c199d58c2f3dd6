/*
 * Follows what visitors meet on any page: the greeting, keyboard and titles, the choice of
 * language, logging in and out, and the panel of notifications. Most of it happens around the
 * header, so `header` narrows the searches to it and leaves like-named texts in the page alone.
 * Several tests depend on whether a document is loaded afresh or kept, and they reload, or refrain
 * from it, for that reason.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { logInHere } from "./support/people";

const header = (page: Page) => page.locator("kv-header");

test("a visitor is greeted, and finds the way in", async ({ page }) => {
	await page.goto("/");
	await expect(page).toHaveURL(/\/front$/);
	const title = page.getByRole("heading", { name: "Know the game? Prove it." });
	await expect(title).toBeVisible();
	await expect(page.getByText("tournaments open")).toBeVisible();
	await page.getByRole("button", { name: "Join for free" }).click();
	await expect(page).toHaveURL(/\/auth\/register/);
});

test("one key leads past the header, and people hear on which page they are", async ({
	page,
}) => {
	await page.goto("/tournaments");
	await expect(page).toHaveTitle(/^Tournaments – ./);
	// The list must be there before the first key is pressed, as the focus is to land inside the
	// finished page.
	await page.locator("kv-tournament-list kv-row").first().waitFor();
	// The first stop of the Tab key is the way past the header, and Enter takes it.
	await page.keyboard.press("Tab");
	await page.keyboard.press("Enter");
	await expect(page.locator("kv-tournaments [data-start]")).toBeFocused();
	await header(page).getByRole("link", { name: "About" }).first().click();
	await expect(page).toHaveTitle(/^About – ./);
	await expect(page.locator("[aria-live]")).toContainText("About");

	// A reload puts the keyboard back at the top of the document, so the way past the header can
	// be tried on a second page.
	await page.reload();
	await expect(page.getByRole("heading", { level: 1 })).toHaveText("About");
	await page.keyboard.press("Tab");
	await page.keyboard.press("Enter");
	// One more Tab must reach the first control of the content. This shows that the focus really
	// moved there; had the page merely scrolled, Tab would go on through the header.
	await page.keyboard.press("Tab");
	await expect(page.getByRole("button", { name: "About us" })).toBeFocused();
	// A page that takes the place of one with the focus has it, too.
	await page.goBack();
	await expect(page).toHaveTitle(/^Tournaments – ./);
	await expect(page.getByRole("main")).toBeFocused();
});

test("another language changes every text at once, keeps what was typed, and stays", async ({
	page,
}) => {
	await page.goto("/auth/login");
	const email = page.getByPlaceholder(/^e-(mail|post)/i).first();
	await email.fill("anna@example.com");
	// Only a reload would lose this.
	await page.evaluate(() => Reflect.set(globalThis, "isSamePage", true));

	// Phones have the choice in their menu.
	const choice = header(page).locator("kv-lang").filter({ visible: true });
	await choice.getByText("en").first().click();
	await header(page).getByRole("button", { name: "no", exact: true }).click();
	for (const text of ["Turneringer", "Logg inn", "Bli med"])
		await expect(header(page).getByText(text).first()).toBeVisible();
	await expect(page.locator("kv-footer")).toContainText("Hjelpesenter");
	await expect(email).toHaveValue("anna@example.com");
	expect(await page.evaluate(() => Reflect.get(globalThis, "isSamePage"))).toBe(
		true,
	);

	// After a reload the language can't come from the page's memory, so the choice must have been
	// kept.
	await page.reload();
	await expect(header(page).getByText("Logg inn").first()).toBeVisible();
});

test("logging out in one tab makes guests of both, and leaves no token behind", async ({
	page,
	context,
	control,
	signIn,
}) => {
	const { token, refreshToken } = await signIn("anna@example.com");
	// A page from the same context shares cookies and localStorage with the first, so one log-in
	// serves both.
	const other = await context.newPage();
	await Promise.all([page.goto("/about"), other.goto("/about")]);
	await expect(
		header(other).getByRole("button", { name: "Account" }),
	).toBeVisible();
	// Slower answers from the log-in service stretch the time between the click and the reply, so
	// that neither tab can depend on a quick one.
	await control.next({ path: "/auth/*", delay: 300, times: 0 });

	await page.bringToFront();
	await header(page).getByRole("button", { name: "Account" }).click();
	// Both load afresh. Until then nobody can look into them safely.
	const afresh = [page, other].map((tab) => tab.waitForEvent("load"));
	// The waits for both loads are already running at this point. Started after the click, they
	// could miss a tab that reloads at once.
	await page.getByRole("button", { name: "Log out" }).click();
	await Promise.all(afresh);
	for (const tab of [page, other])
		await expect(
			header(tab).getByText("Log in", { exact: true }),
		).toBeVisible();
	// The request that ends the session must still carry the token, although nothing of it may
	// remain in the browser afterwards.
	const [farewell] = await control.requests("DELETE", "/auth/auth");
	expect(farewell?.headers.authorization).toBe(`Bearer kelvane ${token}`);
	// Both stores are copied into one string, so a token is found under any key and also inside a
	// longer value.
	const kept = await page.evaluate(() =>
		JSON.stringify([{ ...localStorage }, { ...sessionStorage }]),
	);
	for (const secret of [token, refreshToken])
		expect(kept).not.toContain(secret);
});

test("the header follows a log-in at once, and its panel shows the notifications", async ({
	page,
}) => {
	await page.goto("/about");
	// No visit follows the log-in here, so the header has to offer the account by itself.
	await logInHere(page);
	await header(page).getByRole("button", { name: "Account" }).click();
	await header(page).getByText("Notifications").click();
	const notification = header(page).getByText("Line-ups are out");
	await expect(notification).toBeVisible();
	// A click beside the panel closes it, and does nothing else there.
	const heading = page.getByRole("heading", { name: "Sport is better" });
	// force skips the check that the heading itself would receive the click. Without it Playwright
	// would wait for whatever covers the heading to go away.
	await heading.click({ force: true });
	await expect(notification).toBeHidden();

	// The keyboard stays with it: part of the page lies beyond the window's edge.
	await header(page).locator(".avatar").click();
	await expect(notification).toBeVisible();
	// Stepping backwards twice from where the panel was opened must not close it; Escape does.
	await page.keyboard.press("Shift+Tab");
	await page.keyboard.press("Shift+Tab");
	await expect(notification).toBeVisible();
	await page.keyboard.press("Escape");
	await expect(notification).toBeHidden();
});
