/*
 * Walks a browser through a guided tour and checks what it lights up, what it stores, and who gets
 * its scripts at all. The tour's state is a JSON record under "walkthrough" in localStorage, so
 * the tests compare what the page shows with what that record says. The first test is one long
 * chain in which each step relies on the step index left by the one before. The other two count
 * the tour's script files after a fresh visit to the lobby, which tells whether the tour was
 * fetched and not merely hidden.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

test.use({ hasTour: true, viewport: { width: 1280, height: 800 } });

const guide = (page: Page) => page.locator("kv-guide");
const press = (page: Page, name: string) =>
	guide(page).getByRole("button", { name, exact: true }).click();

/**
 * An absent record reads as the number 0, which equals none of the objects the tests expect. The
 * value is read once without waiting, so callers have to poll where the page may still be writing
 * it.
 */
const progress = (page: Page) =>
	page.evaluate(() => JSON.parse(localStorage.getItem("walkthrough") ?? "0"));

/** Whether the light falls on an element, with the ring of 4 px around it, and the guide box points there. */
async function expectRaised(page: Page, selector: string) {
	const element = page.locator(selector).first();
	// A box that stands alone has the class "center", without a hyphen. The hyphen therefore tells
	// a box that points at something from a centred one.
	await expect(guide(page)).toHaveClass(/-/);
	await expect(element).toHaveCSS("z-index", "7000");
	const ring = page.locator(".overlay > div");
	// boundingBox measures once and doesn't wait for movement to end, so the whole comparison is
	// repeated until both boxes agree. An element at x 100 with a width of 200 needs a ring at x
	// 96 with a width of 208. Precision 0 lets them differ by less than half a pixel.
	await expect(async () => {
		const [lit, raised] = [
			await ring.boundingBox(),
			await element.boundingBox(),
		];
		expect(lit?.x).toBeCloseTo((raised?.x ?? 0) - 4, 0);
		expect(lit?.y).toBeCloseTo((raised?.y ?? 0) - 4, 0);
		expect(lit?.width).toBeCloseTo((raised?.width ?? 0) + 8, 0);
	}).toPass();
}

test("a new player is led from the lobby to the first team", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/tournaments");
	await expect(guide(page)).toHaveClass("center");
	expect(await progress(page)).toEqual({ status: "in-progress", stepIndex: 0 });
	await press(page, "Show me");
	await expectRaised(page, "kv-tournament-list kv-row");
	await press(page, "Next");
	await expectRaised(page, "kv-tournament-list .participate.ico");

	// The player may follow the tour by using the page itself instead of pressing Next. The index
	// is 0 at the welcome, 1 at the row, 2 at this icon, and 3 once the team page is open.
	await page.locator(".participate.ico").first().click();
	await expect(page).toHaveURL(/\/participate\//);
	await expect(guide(page)).toContainText("This is where teams are made");
	// Leaving the team page takes box and light away but must not lose the place: after the second
	// entry, the first Next in the loop has to arrive at 4.
	await page.goBack();
	await expect(page).toHaveURL(/\/tournaments/);
	await expect(page.locator("kv-guide, .overlay")).toHaveCount(0);
	await page.locator(".participate.ico").first().click();

	// The stops after index 3, in order. An undefined one has no element to point at, so the box
	// is centred. There are 7 + 4 + 1 + 1 = 13 of them, which the loop checks as indexes 4 to 16.
	const places = [
		"kv-team-creation .player-filter",
		"kv-player-table kv-team-membership",
		"kv-team-creation .captaincy",
		"kv-team-creation-actions .reset",
		"kv-team-creation-actions .autocomplete",
		"kv-team-creation-actions .save_team",
		"kv-team-creation-actions .saved_teams",
		...Array(4).fill(undefined),
		"kv-header .balance",
		undefined,
	];
	for (const [index, place] of places.entries()) {
		await press(page, "Next");
		// The click may return before the record is written, so the index is polled before the
		// place is looked at.
		await expect
			.poll(() => progress(page))
			.toMatchObject({ stepIndex: index + 4 });
		if (place) await expectRaised(page, place);
		else await expect(guide(page)).toHaveClass("center");
	}
	await guide(page).getByRole("link", { name: "Back to the lobby" }).click();
	await expect(page).toHaveURL(/\/tournaments/);
	await expect(page.locator("kv-tournament-list kv-row").first()).toBeVisible();
	await expect(guide(page)).toHaveCount(0);
	// The link back to the lobby is itself the last step, from 16 to 17.
	expect(await progress(page)).toEqual({ status: "finished", stepIndex: 17 });

	// A finished tour can be started again from another page. It leads to the lobby and begins
	// with the welcome, and Escape then leaves "stop" in the record instead of "finished".
	await page.goto("/about");
	await page.getByRole("button", { name: "Account" }).click();
	await page.getByRole("button", { name: "Show me around" }).click();
	await expect(page).toHaveURL(/\/tournaments/);
	await expect(guide(page)).toContainText("Welcome!");
	await page.keyboard.press("Escape");
	await expect(page.locator("kv-guide, .overlay")).toHaveCount(0);
	expect(await progress(page)).toMatchObject({ status: "stop" });
});

/** The scripts that a visit to the lobby loads. */
async function scriptsOf(page: Page): Promise<string[]> {
	await page.goto("/tournaments");
	await expect(page.locator("kv-tournament-list kv-row").first()).toBeVisible();
	// The tour may be fetched after the list is drawn, so an empty result means something only
	// once the network is quiet. The browser's list of resources starts anew with each document,
	// so earlier visits don't show up in it.
	await page.waitForLoadState("networkidle");
	return page.evaluate(() =>
		performance
			.getEntriesByType("resource")
			.map(({ name }) => name)
			.filter((name) => name.includes("/tour-")),
	);
}

test("only those fetch the tour who are to see it", async ({
	page,
	signIn,
}) => {
	expect(await scriptsOf(page)).toEqual([]);
	await signIn("marcus@example.com");
	for (const status of ["stop", "finished"]) {
		// localStorage belongs to the site's origin, so a page of the site has to be open here,
		// and the visit before has left one. A status without a step index is enough to keep the
		// tour away.
		await page.evaluate(
			(value) => localStorage.setItem("walkthrough", value),
			JSON.stringify({ status }),
		);
		expect(await scriptsOf(page)).toEqual([]);
	}
	await page.evaluate(() => localStorage.removeItem("walkthrough"));
	// This case gives the empty lists above their worth: it proves that "/tour-" does match the
	// scripts when they are loaded.
	expect(await scriptsOf(page)).not.toEqual([]);
	await expect(guide(page)).toBeVisible();
});

test("who can't enter a team isn't led to one", async ({ page, signIn }) => {
	await signIn("felix@example.com");
	expect(await scriptsOf(page)).toEqual([]);
	await page.getByRole("button", { name: "Account" }).click();
	// Waiting for a neighbouring entry shows that the menu is open. Without it the count of 0
	// would pass before anything was drawn.
	await expect(page.getByText("Settings")).toBeVisible();
	await expect(page.getByText("Show me around")).toHaveCount(0);
});
