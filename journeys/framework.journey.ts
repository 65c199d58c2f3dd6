/*
 * Tests the framework by itself, on a small site that is built and served once per worker:
 * languages, history, live rooms, dialogs opened by the address, and page modules that have gone.
 * The framework fixture makes the site, and baseURL points the tests' relative addresses at it,
 * while its requests go to the stage's services. Several tests delay answers or move the clock, so
 * the order in which they prepare, act and wait is part of what they check.
 */
import { join } from "node:path";
import { build } from "vite";
import { icons } from "../icons/plugin.mjs";
import { root } from "../scripts/settings.mjs";
import { serveSite } from "../scripts/site.mjs";
import { test as base, expect } from "./support/journey";

/** Journeys through a small site of test elements, which stands on the framework alone. */
const test = base.extend<object, { framework: string }>({
	framework: [
		async ({ stage }, use, { workerIndex }) => {
			// A folder for each worker keeps parallel builds from overwriting each other.
			const folder = join(
				process.env.JOURNEYS_FOLDER ?? "",
				`framework-${workerIndex}`,
			);
			// No config file is read, so whatever this site needs, such as the icons, must be
			// listed here. Vite empties a folder outside its root only when told to, hence
			// emptyOutDir.
			await build({
				root: join(root, "journeys/framework"),
				configFile: false,
				logLevel: "warn",
				plugins: [icons()],
				build: { outDir: folder, assetsDir: "build", emptyOutDir: true },
			});
			const site = await serveSite({
				folder,
				services: Number(new URL(stage.services).port),
			});
			// Waits here until the worker has finished its tests; what follows is the cleaning up.
			await use(site.url);
			site.close();
		},
		{ scope: "worker", timeout: 60_000 },
	],
	baseURL: ({ framework }, use) => use(framework),
});

// One worker for all of them, so that the small site is built once.
test.describe.configure({ mode: "default" });

const NORWEGIAN = "/game/translations/no";
const ENGLISH = "/game/translations/en";

test.describe("in a browser that prefers Norwegian", () => {
	test.use({ locale: "nb-NO" });

	test("the first visit turns to the browser's language, and later ones start with the stored texts", async ({
		page,
		control,
	}) => {
		await page.goto("/");
		const text = page.locator("p");
		await expect(text).toHaveText("Ja");
		expect(await page.evaluate(() => localStorage.getItem("locale"))).toBe(
			"no",
		);
		// Must be set before the reload, whose request it answers.
		await control.next({
			path: NORWEGIAN,
			status: 200,
			body: { prompt: { yes: "Jada" } },
			delay: 3000,
		});
		const start = Date.now();
		await page.reload();
		await expect(text).toHaveText("Ja");
		// The fresh answer takes 3000 ms, so a text that stands within 2500 ms can only be the
		// stored one. "Jada" follows when the answer arrives.
		expect(Date.now() - start).toBeLessThan(2500);
		await expect(text).toHaveText("Jada");
	});
});

test("the last of two quick language choices wins", async ({
	page,
	control,
	expectFailure,
}) => {
	// Starts with a language that has no texts here, so neither of the two choices below is
	// already in use.
	await page.addInitScript(() => localStorage.setItem("locale", "sv"));
	expectFailure("GET /game/translations/sv 404");
	await page.goto("/");
	// Norwegian is chosen first but answers after 2000 ms, English after 100 ms. The older choice
	// thus arrives last and mustn't replace the newer one.
	await control.next({ path: NORWEGIAN, delay: 2000 });
	await control.next({ path: ENGLISH, delay: 100 });
	await page.getByRole("button", { name: "no" }).click();
	await page.getByRole("button", { name: "en" }).click();
	// Outlasts the 2000 ms, as a check made sooner would pass before the late answer could do
	// harm.
	await page.waitForTimeout(2500);
	await expect(page.locator("p")).toHaveText("Yes");
	await page.getByRole("button", { name: "no" }).click();
	await expect(page.locator("p")).toHaveText("Ja");
	// The second choice of Norwegian uses the texts that came before, so one request is enough for
	// both.
	expect(await control.requests("GET", NORWEGIAN)).toHaveLength(1);
});

test("an address that fills up is one step of the history", async ({
	page,
	context,
}) => {
	await page.goto("/front");
	const button = page.getByText("Tournaments");
	// Starts waiting before the click, so that the new tab can't open unnoticed.
	const [tab] = await Promise.all([
		context.waitForEvent("page"),
		button.click({ modifiers: ["Control"] }),
	]);
	await expect(tab).toHaveURL("/tournaments/cricket/featured");
	await expect(page).toHaveURL("/front");
	await button.click();
	await expect(page).toHaveURL("/tournaments/cricket/featured");
	// The page fills up its address with cricket/featured. Were that a step of its own, Back would
	// stop short of /front.
	await page.goBack();
	await expect(page).toHaveURL("/front");
	await expect(button).toBeVisible();
});

test("live rooms outlast a break", async ({ page, control }) => {
	/** What the server hears on all connections, such as `["join",{"room":"fantasy#7"}]`. */
	const sent: string[] = [];
	page.on("websocket", (socket) =>
		socket.on("framesent", ({ payload }) => {
			// Keeps only frames that begin with 42 and cuts that off: 42["leave",{}] becomes
			// ["leave",{}].
			const [, message] = /^42(.*)/.exec(String(payload)) ?? [];
			if (message) sent.push(message);
		}),
	);
	const hears = (...messages: RegExp[]) =>
		expect(async () => {
			// Number and order must both fit, so a message too many fails as well. The whole block
			// is tried again until it passes or five seconds are over.
			expect(sent).toHaveLength(messages.length);
			for (const [index, message] of messages.entries())
				expect(sent[index]).toMatch(message);
		}).toPass({ timeout: 5000 });
	const cut = async (time: string) => {
		// Emptied before the cut, so that the list holds only what the next connection sends.
		sent.length = 0;
		await control.cutSocket(0);
		await page.clock.fastForward(time);
	};
	const greeting = [/^\["user",{"whiteLabel"/, /^\["join",{"room":"fantasy#7"/];

	// Comes before the page opens, so that the page's timers run on the clock that cut moves
	// forward.
	await page.clock.install();
	await page.goto("/live");
	await hears(...greeting);

	await cut("01:00");
	// After one minute the page asks for what it missed since a point in time. After ten it loads
	// everything again, as "loaded 2" shows, and asks for no replay.
	await hears(...greeting, /^\["live:replay",{"at":\d+}/);

	await cut("10:00");
	await expect(page.getByText("loaded 2")).toBeVisible();
	await hears(...greeting);

	await page.getByRole("button", { name: "Sign in" }).click();
	// The list wasn't emptied since the last cut, so the greeting still stands before the new
	// message.
	await hears(...greeting, /^\["user",{"token":"/);
	sent.length = 0;
	await page.getByText("Leave").click();
	await hears(/^\["leave",{"room":"fantasy#7"/);
});

test("an address opens a player's profile, and nothing that it smuggles in", async ({
	expectFailure,
	page,
}) => {
	// This small site knows no players.
	expectFailure(/real_player/);
	const dialog = page.locator("kv-modal");
	const profile = dialog.locator("kv-player-profile");
	const isStill = () =>
		page.evaluate(() => document.body.style.position === "fixed");
	// Offers two ways to run a script, a broken image and a click; either would leave isRun on the
	// window.
	const smuggled =
		"innerHTML=<img src=x onerror=window.isRun=true>;onclick=window.isRun=true";
	await page.goto(`/front?@show-player=player=12;sport=football;${smuggled}`);
	await expect(profile).toHaveAttribute("player", "12");
	// An empty profile shows that innerHTML wasn't taken from the address, though player was.
	await expect(profile).toBeEmpty();
	expect(await isStill()).toBe(true);
	// Sent straight to the profile, to set off an onclick if the address had placed one.
	await profile.dispatchEvent("click");
	// Lets the opening finish first, so that the click beside the dialog meets one that is ready
	// to close.
	await expect(dialog).toHaveJSProperty("isOpening", false);
	await expect(dialog.locator(".modal")).toBeVisible();
	await page.mouse.click(5, 500);
	await expect(dialog).toHaveCount(0);
	await expect(page).toHaveURL("/front");
	// The body is held in place only while a dialog is open; left fixed, the page could no longer
	// scroll.
	expect(await isStill()).toBe(false);
	expect(await page.evaluate(() => "isRun" in window)).toBe(false);

	await page.getByText("Player", { exact: true }).click();
	await expect(profile).toHaveAttribute("player", "12");
	await page.goBack();
	await expect(dialog).toHaveCount(0);
	await expect(page).toHaveURL("/front");
});

test("a page that a new version took away is loaded afresh, once", async ({
	page,
	expectFailure,
}) => {
	// The middle part stands for whatever the build puts between the page's name and its ending.
	const module = /tournaments-.*\.js/;
	expectFailure(module);
	expectFailure("Failed to fetch dynamically imported module");
	let starts = 0;
	page.on("load", () => starts++);
	await page.goto("/front");
	await page.route(module, (route) => route.fulfill({ status: 404 }));
	await page.getByText("Tournaments").click();
	await expect(page.locator("kv-notification")).toHaveText(
		"Something went wrong. Please try again.",
	);
	// One load is the visit and the other the page's own new attempt. As the module is still gone,
	// a notification ends it instead of a third load.
	expect(starts).toBe(2);
	await page.unroute(module);
	await page.reload();
	// The address of the wanted page has outlasted the failure, so a plain reload gets there once
	// the module is back.
	await expect(page).toHaveURL("/tournaments/cricket/featured");
});
