import { join } from "node:path";
import { root } from "../scripts/settings.mjs";
import { expect, test } from "./support/journey";

/** Where the pictures of the latest run are, to be looked at: `lobby-390.png` and so on. */
const PICTURES = join(root, ".cache/looks");

/** The widest first: it loads what the others show. */
const WIDTHS = [1440, 820, 390];

const forGuests = {
	front: "/front",
	about: "/about",
	"live-results": "/live-results/football/7/11/502",
	"live-race": "/live-results/horses/6/5/1230",
	"team-builder": "/enter/1001",
	"log-in": "/auth/login",
	registration: "/auth/register_account",
	"forgotten-password": "/forgot",
};
const forUsers = {
	lobby: "/tournaments",
	dashboard: "/dashboard",
	notifications: "/notifications",
	"my-games": "/my-games",
	cashier: "/cashier/financial",
	"cashier-games": "/cashier/gaming",
	"cashier-tickets": "/cashier/tickets",
	profile: "/profile",
	identity: "/account/verify",
	"phone-lobby": "/phone.html#!/tournaments",
};
const forAdministrators = {
	requests: "/requests",
	"identity-review": "/verification/18/process",
};

for (const [who, pages, email] of [
	["guests", forGuests],
	["users", forUsers, "anna@example.com"],
	["administrators", forAdministrators, "ada@example.com"],
] as const)
	test(`no page for ${who} is wider than its window`, async ({
		page,
		signIn,
	}) => {
		if (email) await signIn(email);
		for (const [name, address] of Object.entries(pages)) {
			await page.setViewportSize({ width: 1440, height: 900 });
			await page.goto(address);
			await page.waitForLoadState("networkidle");
			for (const width of WIDTHS) {
				await page.setViewportSize({ width, height: 900 });
				const content = () =>
					page.evaluate(() => document.documentElement.scrollWidth);
				await expect
					.poll(content, `${name} at ${width} px`)
					.toBeLessThanOrEqual(width);
				const path = join(PICTURES, `${name}-${width}.png`);
				await page.screenshot({ path, animations: "disabled" });
			}
		}
	});

test("a fortune has room in the header, and leaves the menus theirs", async ({
	page,
	control,
	signIn,
}) => {
	await control.change("wallet/accounts/1001", { balance: 9_876_543_210.12 });
	await signIn("marcus@example.com");
	await page.goto("/my-games");
	await expect(page.locator("kv-header .money")).toContainText("210.12");
	for (const width of [820, 390, 360]) {
		await page.setViewportSize({ width, height: 900 });
		const tooWide = () =>
			page.evaluate(() => {
				const nav = document
					.querySelector("kv-header")
					?.shadowRoot?.querySelector("nav");
				return [document.documentElement, nav].filter(
					(it) => !it || it.scrollWidth > it.clientWidth,
				).length;
			});
		await expect.poll(tooWide, `at ${width} px`).toBe(0);
	}
});
