/*
 * Checks how pages renew, share and end a session. Most tests start with a token that is old or
 * soon to end, open one or more tabs, and then read which requests the services have received:
 * PATCH on `/auth/auth` renews the session, DELETE ends it and POST begins one. Pages and services
 * have separate clocks, so a test that lets time pass has to move both, unless their difference is
 * the point. Faults are ordered through `control.next` before the page sends the request they are
 * meant for.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { expectUser, logIn, logInHere } from "./support/people";
import { goTo, widgets } from "./support/widgets";

/** A navigation within the app. */
const goAgain = (page: Page) => goTo(page, "/about?again");

const heading = (page: Page) =>
	page.getByRole("heading", { name: "Sport is better with a team" });

test("a page waits for one refresh of an old token, and its requests carry the new one", async ({
	page,
	control,
	signIn,
}) => {
	// At 31 seconds the token is old enough for the page to renew it on opening, yet it still
	// counts.
	const { token } = await signIn("anna@example.com", { age: 31 });
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 1000 });
	await page.goto("/about");
	await goAgain(page);
	await expect(heading(page)).toBeVisible();
	// Opening the page and navigating within it both need a fresh token, and have to share one
	// renewal.
	expect(await control.requests("PATCH", "/auth/auth")).toHaveLength(1);
	expect(
		await (await widgets(page)).evaluate(({ config }) => config.token),
	).not.toBe(token);
});

test("a reload in the middle of a refresh signs nobody out", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { age: 31 });
	// The services renew the session, but the page never hears of it.
	await page.route("**/auth/auth?", async (route) => void route.fetch(), {
		times: 1,
	});
	await page.goto("/about");
	// The reload must not come before the services have renewed the session. Only then does the
	// page start again with a token that has been replaced without its knowledge.
	await expect
		.poll(() => control.requests("PATCH", "/auth/auth"))
		.toMatchObject([{ status: 200 }]);
	await page.reload();
	await expect(heading(page)).toBeVisible();
	await expectUser(page, "anna");
	// A page that took its old token for a lost session would have sent a DELETE.
	expect(await control.requests("DELETE", "/auth/auth")).toEqual([]);
});

test("a refused refresh signs out, a failed one shows the page", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("PATCH /auth/auth");
	await signIn("anna@example.com", { age: 31 });
	// An error of the server says nothing about the session, so the page has to keep it.
	await control.next({ method: "PATCH", path: "/auth/auth", status: 500 });
	await page.goto("/about");
	await expect(heading(page)).toBeVisible();
	await expectUser(page, "anna");

	// Signs in afresh, so that the second case has an old token again, whatever the first has left
	// behind.
	await signIn("anna@example.com", { age: 31 });
	await control.next({
		method: "PATCH",
		path: "/auth/auth",
		status: 401,
		body: "user.invalid_login",
	});
	await page.goto("/about");
	await expect(page).toHaveURL(/\/tournaments/);
	await expectUser(page, undefined);
});

test("a slow refresh holds pages for five seconds, and its answer replaces no later log-in", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { age: 31 });
	// The answer comes about two seconds after the page has stopped waiting for it, and so can
	// fall into the log-in of Marcus.
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 7000 });
	const start = Date.now();
	await page.goto("/about");
	// The limit has to leave room for the five seconds in which the page is held back, and for
	// loading it.
	await expect(heading(page)).toBeVisible({ timeout: 15_000 });
	expect(Date.now() - start).toBeGreaterThan(5000);

	await logInHere(page, "marcus@example.com");
	// First the late answer has to be given, then the network has to fall quiet. Checked any
	// earlier, Marcus would be signed in simply because Anna's answer was still on its way.
	await expect
		.poll(() => control.requests("PATCH", "/auth/auth"))
		.toMatchObject([{ status: 200 }]);
	await page.waitForLoadState("networkidle");
	await expectUser(page, "marcus");
});

test("an idle tab takes over the token that another tab has renewed", async ({
	page,
	context,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { left: 70 });
	const idle = await context.newPage();
	await context.clock.install();
	const pass = async (tab: Page, seconds: number) =>
		tab.clock.runFor(seconds * 1000);
	await idle.goto("/about");
	await page.goto("/about");
	await control.moveClock(40_000);
	// 40 of the token's 70 seconds are gone: it still counts, but is old enough for the next
	// navigation to renew it.
	await pass(page, 40);
	await goAgain(page);
	await expect
		.poll(() => control.requests("PATCH", "/auth/auth"))
		.toHaveLength(1);
	// Both clocks have to agree on whether the token has ended.
	await pass(idle, 75);
	// By now the services' clock has moved 180 seconds, far beyond the 70 that the first token had
	// left. The idle tab can only stay signed in with the renewed one.
	await control.moveClock(140_000);
	await pass(idle, 105);
	await expect(heading(idle)).toBeVisible();
	await expectUser(idle, "anna");
	expect(await control.requests("DELETE", "/auth/auth")).toEqual([]);
});

test("tabs that start together with an old token stay signed in, though it is renewed once", async ({
	context,
	control,
	signIn,
}) => {
	await signIn("anna@example.com", { age: 31 });
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 500 });
	// The tabs are opened first and sent to the page afterwards, so that they all start at nearly
	// the same time.
	const tabs = await Promise.all(
		Array.from({ length: 3 }, () => context.newPage()),
	);
	await Promise.all(tabs.map((tab) => tab.goto("/about")));
	for (const tab of tabs) {
		await expect(heading(tab)).toBeVisible();
		await expectUser(tab, "anna");
	}
	const answers = await control.requests("PATCH", "/auth/auth");
	// One renewal serves three tabs: the others have to wait for it and take over its token.
	expect(answers.map(({ status }) => status)).toEqual([200]);
});

test("without locks two tabs may renew the session at the same time", async ({
	context,
	control,
	signIn,
}) => {
	// Init scripts run before the page's own, so the page finds no locks from the start. The tabs
	// are therefore opened after this.
	await context.addInitScript(() =>
		Object.defineProperty(navigator, "locks", { value: undefined }),
	);
	await signIn("anna@example.com", { age: 31 });
	// Three seconds keep the first renewal open long enough for the other tab to send its own.
	await control.next({ method: "PATCH", path: "/auth/auth", delay: 3000 });
	const tabs = await Promise.all([context.newPage(), context.newPage()]);
	await Promise.all(tabs.map((tab) => tab.goto("/about")));
	for (const tab of tabs) {
		await expect(heading(tab)).toBeVisible();
		await expectUser(tab, "anna");
	}
	const answers = await control.requests("PATCH", "/auth/auth");
	// Both renewals start from the same old token and both are accepted, so neither tab may take
	// itself for signed out.
	expect(answers.map(({ status }) => status)).toEqual([200, 200]);
});

// With -2 the device is two hours behind.
for (const hours of [2, -2]) {
	test(`a device whose clock is ${hours} hours ahead stays signed in, and counts down rightly`, async ({
		page,
		control,
	}) => {
		// The start is 3:01:00 away by the services' clock, and the extra minute keeps the display
		// at 03:0x while the page loads. A count by the device's clock alone would show about
		// 01:01 or 05:01.
		await control.offer({ startsIn: 3 * 3600 + 60 });
		await page.clock.install({ time: Date.now() + hours * 3_600_000 });
		await page.goto("/auth/login");
		await logIn(page);
		await expect(page).toHaveURL(/\/tournaments/);
		await expectUser(page, "anna");
		const timer = page.locator("kv-tournament-list kv-count-down").first();
		await expect(timer).toHaveText(/^03:0\d:\d\d$/);

		// Both clocks move by the same 40 seconds, so the difference stays as it was while the
		// token grows old enough to be renewed.
		await control.moveClock(40_000);
		await page.clock.runFor(40_000);
		await goAgain(page);
		await expect(heading(page)).toBeVisible();
		expect(await control.requests("PATCH", "/auth/auth")).toMatchObject([
			{ status: 200 },
		]);
		await page.reload();
		await expect(heading(page)).toBeVisible();
		await expectUser(page, "anna");
		expect(await control.requests("DELETE", "/auth/auth")).toEqual([]);
	});
}

test("a browser that keeps no site data signs people in for as long as the page lives", async ({
	page,
}) => {
	await page.addInitScript(() => {
		for (const name of ["localStorage", "sessionStorage", "indexedDB"])
			Object.defineProperty(window, name, {
				// Merely reading the property throws, so the page can't even look whether there is
				// a store.
				get() {
					throw new DOMException("Access is denied", "SecurityError");
				},
			});
		// As Firefox does then.
		window.BroadcastChannel = class {
			constructor() {
				throw new DOMException("The operation is insecure", "SecurityError");
			}
		} as unknown as typeof BroadcastChannel;
	});
	await page.goto("/auth/login");
	await logIn(page);
	await expect(page).toHaveURL(/\/tournaments/);
	await expect(page.getByRole("button", { name: "Account" })).toBeVisible();
});

test("a log-in that is never answered says so, and another may follow", async ({
	page,
	control,
}) => {
	await page.clock.install();
	await page.goto("/auth/login");
	// The services hold the answer for 40 seconds of real time, while the page's 30 seconds pass
	// at once below. To the page the log-in stays unanswered.
	await control.next({ method: "POST", path: "/auth/auth", delay: 40_000 });
	await logIn(page);
	// The request must be on its way before the clock runs, or its time limit might not have
	// begun.
	await expect
		.poll(() => control.requests("POST", "/auth/auth"))
		.toHaveLength(1);
	await page.clock.runFor(30_000);
	await expect(page.getByRole("alert")).toContainText("You seem to be offline");
	await logIn(page);
	await expect(page).toHaveURL(/\/tournaments/);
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
	const kvWidgets = await widgets(page);
	// Listens before the log-out, as the load of either tab could otherwise be over before anybody
	// waits for it.
	const afresh = [page, other].map((tab) => tab.waitForEvent("load"));
	// `void` keeps the call from waiting for the log-out, whose promise may be lost when the page
	// loads anew.
	await kvWidgets.evaluate(({ auth }) => void auth.logout());
	await Promise.all(afresh);
	await expect(page).toHaveURL(/\/tournaments/);
	for (const tab of [page, other]) await expectUser(tab, undefined);
	const [farewell] = await control.requests("DELETE", "/auth/auth");
	// The farewell still has to carry the token, although the page forgets it on logging out.
	expect(farewell?.headers.authorization).toBe(`Bearer kelvane ${token}`);
	// Searches the whole store, so that a copy under any key is found.
	expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(
		token,
	);
});

test("a page that Back brings as it was left shows nobody what isn't his", async ({
	page,
	signIn,
}) => {
	await signIn("anna@example.com");
	await page.goto("/cashier");
	await expectUser(page, "anna");
	const comeBack = () =>
		page.evaluate(() => {
			// The mark lives on the window and is lost with a reload. So `isKept` tells whether
			// the page was left standing or loaded anew.
			(window as { isKept?: boolean }).isKept = true;
			dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
		});
	const isKept = () =>
		page.evaluate(() => (window as { isKept?: boolean }).isKept ?? false);
	await comeBack();
	await expectUser(page, "anna");
	expect(await isKept()).toBe(true);
	// What the browser keeps has heard of no log-out.
	await page.evaluate(() => {
		// A page gets no storage event for its own changes, so it can learn of this only from the
		// next `pageshow`.
		localStorage.removeItem("kvToken");
		localStorage.removeItem("refreshToken");
	});
	await comeBack();
	// The form has to be there before the mark is read, or the old document might still answer.
	await expect(page.getByRole("textbox", { name: "E-mail" })).toBeVisible();
	expect(await isKept()).toBe(false);
});

test("after a log-out Back shows nobody's own entry, and guests still follow others'", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/dashboard");
	const score = page.locator("kv-score-summary");
	await expect(score).toBeVisible();
	// `/dashboard` leads on to the user's own entry. Its full address is kept, to be compared
	// after going back.
	await expect(page).toHaveURL(/\/dashboard\/\d+\/\d+/);
	const own = page.url();
	const kvWidgets = await widgets(page);
	const afresh = page.waitForEvent("load");
	await kvWidgets.evaluate(({ auth }) => void auth.logout());
	await afresh;
	await expectUser(page, undefined);
	await page.goBack();
	await expect(page).toHaveURL(own);
	await expect(page.getByRole("textbox", { name: "E-mail" })).toBeVisible();
	// Checked only after the log-in form is visible, since a page that is still loading shows no
	// score either.
	await expect(score).toHaveCount(0);

	// Without what this tab remembers, the same address is like one that a guest was given: the
	// score may be seen.
	await page.evaluate(() => sessionStorage.clear());
	await page.reload();
	await expect(score).toBeVisible();
});

test("who stays on one page goes on with the session, and what is half written stays", async ({
	page,
	control,
	signIn,
}) => {
	const [tournament] = await control.offer({
		sport: "football",
		rounds: { 1: -60 },
		teams: ["marcus"],
	});
	const { token } = await signIn("marcus@example.com", { left: 280 });
	await page.clock.install();
	await page.goto(`/dashboard/${tournament?.id}`);
	const field = page.locator("kv-chat textarea").first();
	await field.fill("half a sent");
	// The services' clock goes first, so that a renewal set off by the page's timers meets
	// services that are at the same time.
	const pass = async (seconds: number) => {
		await control.moveClock(seconds * 1000);
		await page.clock.runFor(seconds * 1000);
	};
	// Of 280 seconds 130 are left, which is too early for a renewal. The next 35 leave 95, and by
	// then it must have happened without any action of the user.
	await pass(150);
	expect(await control.requests("PATCH", "/auth/auth")).toEqual([]);
	// Longer than this, and the answer would come too late by the page's clock.
	await pass(35);
	const renewals = () => control.requests("PATCH", "/auth/auth");
	await expect.poll(renewals).toMatchObject([{ status: 200 }]);
	const kvWidgets = await widgets(page);
	await expect
		.poll(() => kvWidgets.evaluate(({ config }) => config.token))
		.not.toBe(token);
	await expect(field).toHaveValue("half a sent");
	await expectUser(page, "marcus");

	// The device sleeps for longer than the session lasts: what comes first renews it.
	await control.forget();
	await control.moveClock(2 * 3_600_000);
	// Sets the time without firing timers, as they don't fire on a sleeping device either. The 185
	// seconds are the 150 and 35 that the page has already been moved ahead of real time.
	await page.clock.setSystemTime(Date.now() + 2 * 3_600_000 + 185_000);
	await field.press("Enter");
	await expect
		.poll(() => control.requests("POST", "/game/chat_messages"))
		.toMatchObject([{ status: 200 }]);
	expect(await renewals()).toHaveLength(1);
});
