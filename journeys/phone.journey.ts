/*
 * Drives the site as a phone user would and checks the screen against what the stage recorded. The
 * locator helpers are lazy, so a menu entry or tab is looked up anew at each check. The menu's
 * text can be read just while the menu is open, which is why tests tap its button, look, and tap
 * again before touching the page beneath. Steps build on the counts, storage and history entries
 * left by earlier ones, so they can't be reordered on their own.
 */
import type { Page } from "@playwright/test";
import { creation } from "./support/creation";
import { phone } from "./support/devices";
import { expect, test } from "./support/journey";
import { logIn, logInHere, useSession } from "./support/people";

test.use(phone);

/**
 * The same button opens and closes, so a second call puts the menu away. It is found by its
 * English name.
 */
const openMenu = (page: Page) =>
	page.getByRole("button", { name: "Menu" }).tap();
const menu = (page: Page) => page.locator("kv-app-header nav");
const tabs = (page: Page) => page.locator("kv-app-footer a");

test("notifications", async ({ page, control, expectFailure, signIn }) => {
	await signIn("anna@example.com");
	await page.goto("/phone.html#!/about");
	await openMenu(page);
	const entry = menu(page).getByText("Notifications");
	// The pattern takes in the badge beside the label, and its end anchor keeps 30 from passing as
	// 3.
	await expect(entry).toHaveText(/^Notifications\s*3$/);
	await entry.tap();

	const rows = page.locator("kv-notifications li");
	await expect(rows).toHaveCount(12);
	await expect(rows.nth(0)).toContainText("Play within your limits");
	await expect(rows.nth(1)).toContainText("Cricket season opens");
	await expect(rows.nth(2)).toContainText("Line-ups are out");

	// The markup in rank must come out as plain text: the row is expected to show the tag
	// literally, which it couldn't if the string were parsed as HTML.
	await control.send("POST", "notifications", {
		email: "anna@example.com",
		kind: "tournament_victory",
		details: { rank: "<img src=x onerror=alert(1)>" },
	});
	await expect(rows).toHaveCount(13);
	const live = rows.nth(0);
	await expect(live).toContainText("Place <img src=x onerror=alert(1)>.");
	await openMenu(page);
	await expect(entry).toHaveText(/^Notifications\s*4$/);

	await openMenu(page);
	await live.tap();
	await expect(live).not.toHaveClass(/unread/);
	await openMenu(page);
	await expect(entry).toHaveText(/^Notifications\s*3$/);
	await openMenu(page);
	// The row is read already, so this tap must not send a second PUT.
	await live.tap();
	expect(
		await control.requests("PUT", "/game/notifications/read"),
	).toHaveLength(1);

	// What is written while the connection is away is asked for afterwards.
	expectFailure(/WebSocket/);
	// The failure is announced before the cut that causes it. The message is sent straight
	// afterwards, while the socket is still away, or the row could arrive live and prove nothing.
	await control.cutSocket(1000);
	await control.send("POST", "notifications", {
		email: "anna@example.com",
		kind: "custom",
		details: { title: "Unheard" },
	});
	await expect(rows.filter({ hasText: "Unheard" })).toBeVisible({
		timeout: 15_000,
	});
	await openMenu(page);
	await expect(entry).toHaveText(/^Notifications\s*4$/);
	await openMenu(page);

	await page.getByRole("button", { name: "Show more" }).tap();
	// Twelve at first, one live and one caught up make 14; "Show more" brings a single older row,
	// after which the button has nothing left to offer.
	await expect(rows).toHaveCount(15);
	await expect(page.getByRole("button", { name: "Show more" })).toHaveCount(0);

	await page.getByRole("button", { name: "Back" }).tap();
	await expect(page).toHaveURL(/#!\/about$/);
});

test("in the app's package, which has no root, the page finds its files beside it", async ({
	page,
	baseURL,
}) => {
	const strays: string[] = [];
	// "/package/phone.html" is fetched as "/phone.html" while the page keeps the longer address. A
	// URL without "/package/" comes out of the replacement unchanged, which marks it as one that
	// was asked for from the root.
	await page.route(`${baseURL}/**`, async (route) => {
		const url = route.request().url();
		const inside = url.replace("/package/", "/");
		if (inside === url) strays.push(url);
		await route.continue({ url: inside });
	});
	await page.goto("/package/phone.html#!/about");
	const icon = page.getByRole("button", { name: "Menu" }).locator("kv-icon");
	// The icon is awaited first because the strays are compared just once, and the list would be
	// empty if nothing had been loaded yet.
	await expect(icon.locator("svg").first()).toBeAttached();
	expect(strays).toEqual([]);
});

test("an invitation that is sent from the app leads to the website", async ({
	page,
	context,
	control,
	openAs,
	stage,
}) => {
	const app = stage.site.replace("localhost", "app.localhost");
	// The app gets a host of its own, so its storage is apart from the website's. Requests are
	// forwarded to the stage while the page's address stays on app.localhost.
	await context.route(`${app}/**`, (route, request) =>
		route.continue({ url: request.url().replace(app, stage.site) }),
	);
	// Routes registered later are tried first, so this one answers for the shell script before the
	// forwarding above sees it.
	await context.route("**/assets/phone-shell.js", (route) =>
		route.fulfill({
			contentType: "text/javascript",
			body: "globalThis.phoneShell = {};",
		}),
	);
	await useSession(context, app, await control.signIn("marcus@example.com"));
	await page.goto(`${app}/phone.html#!/create-tournament/fantasy`);
	const { form, matches, submit, chooseSport } = creation(page);
	await chooseSport("Football");
	await matches.first().tap();
	// The list of the form's parts stays in sight, below the top bar.
	const bar = await page.locator("kv-app-header header").boundingBox();
	const parts = await form.locator(".sections").boundingBox();
	// With the bar at the top of the viewport, its height is also its lower edge, so the parts
	// have to begin exactly where it ends.
	expect(parts?.y).toBe(bar?.height);
	await form.getByText("Friends with the link").tap();
	await submit.tap();
	const link = page.locator("kv-token kv-clipboard");
	await expect(link).toContainText("/challenge/");

	const anna = await openAs("anna@example.com");
	await anna.goto(await link.innerText());
	await anna.locator("kv-team-creation-actions .autocomplete").click();
	await anna.locator(".finish_step.active").click();
	await anna.locator("kv-prompt").getByText("Yes").click();
	await expect(anna).toHaveURL(/\/dashboard\/\d+\/\d+/);
});

test("the bars follow the session, in every tab", async ({
	page,
	context,
	control,
}) => {
	await page.goto("/phone.html#!/about");
	await expect(page.getByText("support@kelvane.example")).toBeVisible();
	await logInHere(page);
	await expect(tabs(page)).toHaveText([
		"Tournaments",
		"Live",
		"My teams",
		"My games",
	]);

	// Tabs of one context share localStorage, but sessionStorage belongs to a single tab. So each
	// tab gets its own mark below and has to clear it itself.
	const other = await context.newPage();
	await other.goto("/phone.html#!/about");
	await expect(tabs(other)).toHaveCount(4);

	// The last tournament that somebody has made here.
	for (const tab of [page, other])
		await tab.evaluate(() => sessionStorage.setItem("saved", "{}"));
	// Set before the log-out, so that its DELETE to /auth/auth is delayed as well.
	await control.next({ path: "/auth/*", delay: 300, times: 0 });
	await openMenu(page);
	await expect(menu(page)).toContainText("anna (id: 1005)");
	// The waiting starts before the tap, as a load that came sooner would be missed. Both tabs
	// must load afresh although just one of them logs out.
	const afresh = [page, other].map((tab) => tab.waitForEvent("load"));
	await menu(page).getByRole("button", { name: "Log out" }).tap();
	await Promise.all(afresh);
	for (const tab of [page, other]) {
		await expect(tab.getByText("support@kelvane.example")).toBeVisible();
		expect(await tab.evaluate(() => "saved" in sessionStorage)).toBe(false);
	}
	await expect(page).toHaveURL(/#!\/auth\/login/);
	// The log-out must still carry its token, even though storage ends up without one.
	const [farewell] = await control.requests("DELETE", "/auth/auth");
	expect(farewell?.headers.authorization).toMatch(/^Bearer brisvel ./);
	// Serialising the whole store covers names and values alike.
	const storage = await page.evaluate(() => JSON.stringify(localStorage));
	expect(storage).not.toMatch(/kvToken|refreshToken/);
});

test.describe("through a log-in, another language and a preview, Back leads to where it began", () => {
	// Has to be called on the tournament list. The first step back closes the preview and the
	// second must reach start directly, so neither the log-in nor the change of language may leave
	// an entry in the history.
	const goBack = async (page: Page, start: string) => {
		const preview = page.locator("kv-tournament-preview");
		await page.locator("kv-tournament-list kv-row").first().tap();
		await expect(preview).toBeVisible();
		await page.goBack();
		await expect(preview).toHaveCount(0);
		await expect(page).toHaveURL(/tournaments/);
		await page.goBack();
		await expect(page).toHaveURL(start);
	};

	test("on the website", async ({ page }) => {
		await page.goto("/about");
		await page.getByText("Join or log in").tap();
		await logIn(page);
		await expect(page).toHaveURL(/tournaments/);
		await page.locator("kv-header .avatar").tap();
		const language = page.locator("kv-header aside kv-lang");
		await language.locator(".lang").tap();
		await language.getByRole("button", { name: "no" }).tap();
		await expect(page.locator("html")).toHaveAttribute("lang", "no");
		// The panel has made way for the page.
		await expect(language).toBeHidden();
		await goBack(page, "/about");
	});

	test("on the phone's page", async ({ page }) => {
		await page.goto("/phone.html#!/about");
		await openMenu(page);
		// Opening the menu counts as a step in the history: Back closes it and stays on the page.
		await page.goBack();
		await expect(menu(page)).toHaveCount(0);
		await openMenu(page);
		await menu(page).getByText("Log in").tap();
		await logIn(page);
		await expect(page).toHaveURL(/tournaments/);
		await expect(tabs(page)).toHaveCount(4);
		await openMenu(page);
		await menu(page).locator("kv-lang .lang").tap();
		await menu(page).getByRole("button", { name: "no" }).tap();
		await expect(page.locator("html")).toHaveAttribute("lang", "no");
		await goBack(page, "/phone.html#!/about");
	});
});

test("another language, without losing what was typed", async ({ page }) => {
	await page.goto("/phone.html#!/auth/login");
	const email = page.locator("input[type=email]");
	await email.fill("anna@example.com");
	await openMenu(page);
	await menu(page).locator("kv-lang .lang").tap();
	// Opening the list has not closed the menu around it; a choice does.
	await menu(page).getByRole("button", { name: "no" }).tap();
	await expect(menu(page)).toHaveCount(0);
	await expect(page.locator("kv-app-header .title")).toHaveText("Logg inn");
	// The typed address survives because the texts change in place; the reload further down shows
	// that the choice of language is kept, too.
	await expect(email).toHaveValue("anna@example.com");
	// The button bears its Norwegian name by now, so openMenu would no longer find it.
	await page.getByRole("button", { name: "Meny" }).tap();
	await expect(menu(page)).toContainText("Vilkår");
	await page.reload();
	await expect(page.locator("kv-app-header .title")).toHaveText("Logg inn");
});
