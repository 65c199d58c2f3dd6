import { join } from "node:path";
import { build } from "vite";
import { root } from "../scripts/settings.mjs";
import { localPages, serveSite } from "../scripts/site.mjs";
import { test as base, expect } from "./support/journey";

/** Journeys through a small site of test elements, which stands on the framework alone. */
const test = base.extend<object, { framework: string }>({
	framework: [
		async ({ stage }, use, { workerIndex }) => {
			const folder = join(
				process.env.JOURNEYS_FOLDER ?? "",
				`framework-${workerIndex}`,
			);
			await build({
				root: join(root, "journeys/framework"),
				configFile: false,
				logLevel: "warn",
				build: { outDir: folder, assetsDir: "build", emptyOutDir: true },
			});
			const server = await serveSite({
				folder,
				port: 0,
				page: (html) => localPages(html, Number(new URL(stage.services).port)),
			});
			const address = server.address();
			await use(
				`http://localhost:${typeof address === "object" ? address?.port : ""}`,
			);
			server.closeAllConnections();
			server.close();
		},
		{ scope: "worker", timeout: 60_000 },
	],
	baseURL: ({ framework }, use) => use(framework),
});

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
		await control.next({
			path: NORWEGIAN,
			status: 200,
			body: { prompt: { yes: "Jada" } },
			delay: 3000,
		});
		const start = Date.now();
		await page.reload();
		await expect(text).toHaveText("Ja");
		expect(Date.now() - start).toBeLessThan(2500);
		await expect(text).toHaveText("Jada");
	});
});

test("the last of two quick language choices wins", async ({
	page,
	control,
	expectFailure,
}) => {
	await page.addInitScript(() => localStorage.setItem("locale", "sv"));
	expectFailure("GET /game/translations/sv 404");
	await page.goto("/");
	await control.next({ path: NORWEGIAN, delay: 2000 });
	await control.next({ path: ENGLISH, delay: 100 });
	await page.getByRole("button", { name: "no" }).click();
	await page.getByRole("button", { name: "en" }).click();
	await page.waitForTimeout(2500);
	await expect(page.locator("p")).toHaveText("Yes");
	await page.getByRole("button", { name: "no" }).click();
	await expect(page.locator("p")).toHaveText("Ja");
	expect(await control.requests("GET", NORWEGIAN)).toHaveLength(1);
});

test("an address that fills up is one step of the history", async ({
	page,
	context,
}) => {
	await page.goto("/front");
	const button = page.getByText("Tournaments");
	const [tab] = await Promise.all([
		context.waitForEvent("page"),
		button.click({ modifiers: ["Control"] }),
	]);
	await expect(tab).toHaveURL("/tournaments/cricket/featured");
	await expect(page).toHaveURL("/front");
	await button.click();
	await expect(page).toHaveURL("/tournaments/cricket/featured");
	await page.goBack();
	await expect(page).toHaveURL("/front");
	await expect(button).toBeVisible();
});
