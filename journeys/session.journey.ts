import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { widgets } from "./support/widgets";

/** Waits until the page knows a user or knows none, through a reload too. */
const expectSession = (page: Page, isSignedIn: boolean) =>
	page.waitForFunction(
		(expected) =>
			Reflect.get(globalThis, "kvWidgets")?.auth.authorized() === expected,
		isSignedIn,
	);

/** A navigation within the app. */
const goAgain = async (page: Page) =>
	(await widgets(page)).evaluate(({ page }) => page("/about?again"));

const heading = (page: Page) =>
	page.getByRole("heading", { name: "Sport is better with a team" });

test("a page waits for one refresh of an old token, and its requests carry the new one", async ({
	page,
	control,
	signIn,
}) => {
	const { token } = await signIn("anna@example.com", { age: 31 });
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 1000 });
	await page.goto("/about");
	await goAgain(page);
	await expect(heading(page)).toBeVisible();
	expect(await control.requests("PATCH", "/auth/auth")).toHaveLength(1);
	expect(
		await (await widgets(page)).evaluate(({ config }) => config.token),
	).not.toBe(token);
});

test("a refused refresh signs out, a failed one shows the page", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("PATCH /auth/auth");
	await signIn("anna@example.com", { age: 31 });
	await control.next({ method: "PATCH", path: "/auth/auth", status: 500 });
	await page.goto("/about");
	await expect(heading(page)).toBeVisible();
	await expectSession(page, true);

	await signIn("anna@example.com", { age: 31 });
	await control.next({
		method: "PATCH",
		path: "/auth/auth",
		status: 401,
		body: "user.invalid_login",
	});
	await page.goto("/about");
	await expect(page).toHaveURL(/\/tournaments/);
	await expectSession(page, false);
});

test("a slow refresh holds pages for five seconds, and its answer replaces no later log-in", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { age: 31 });
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 7000 });
	const start = Date.now();
	await page.goto("/about");
	await expect(heading(page)).toBeVisible({ timeout: 15_000 });
	expect(Date.now() - start).toBeGreaterThan(5000);

	const kvWidgets = await widgets(page);
	const credentials = { email: "marcus@example.com", password: "Kelvane1" };
	await kvWidgets.evaluate(
		({ auth }, credentials) => auth.login("local", credentials),
		credentials,
	);
	await expect
		.poll(() => control.requests("PATCH", "/auth/auth"))
		.toMatchObject([{ status: 200 }]);
	await page.waitForLoadState("networkidle");
	const username = await kvWidgets.evaluate(
		({ auth }) => auth.current()?.username,
	);
	expect(username).toBe("marcus");
});

test("an idle tab takes over the token that another tab has renewed", async ({
	page,
	context,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { left: 70 });
	const idle = await context.newPage();
	await page.clock.install();
	await idle.clock.install();
	await idle.goto("/about");
	await page.goto("/about");
	await page.clock.runFor(40_000);
	await goAgain(page);
	await expect
		.poll(() => control.requests("PATCH", "/auth/auth"))
		.toHaveLength(1);
	await idle.clock.runFor(180_000);
	await expect(heading(idle)).toBeVisible();
	await expectSession(idle, true);
	expect(await control.requests("DELETE", "/auth/auth")).toEqual([]);
});

test("a log-out ends the session for every tab", async ({
	page,
	context,
	control,
	signIn,
}) => {
	const { token } = await signIn("anna@example.com");
	const other = await context.newPage();
	await Promise.all([page.goto("/about"), other.goto("/about")]);
	await control.next({ path: "/auth/*", delay: 300, times: 0 });
	await (await widgets(page)).evaluate(({ auth }) => auth.logout());
	await expect(page).toHaveURL(/\/tournaments/);
	for (const tab of [page, other]) await expectSession(tab, false);
	const [farewell] = await control.requests("DELETE", "/auth/auth");
	expect(farewell?.headers.authorization).toBe(`Bearer kelvane ${token}`);
	expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(
		token,
	);
});
