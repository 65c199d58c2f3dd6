import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

const HOUR = 60 * 60_000;

const card = (page: Page, teams: string | RegExp) =>
	page.locator("kv-fixtures kv-match-status").filter({ hasText: teams });

const chooseRound = (page: Page, round: number) =>
	page
		.locator(`kv-gameweeks [data-round="${round}"]`)
		// It may lie beyond the end of the strip.
		.dispatchEvent("click");

test("a round without matches is no dead end, and each round shows its own matches", async ({
	page,
	control,
}) => {
	await control.change("game/seasons/7", { finalRound: 39 });
	await page.goto("/live-results/football/7/11/502");
	const matches = page.locator("kv-fixtures kv-match-status");
	await expect(matches).toHaveCount(10);
	await chooseRound(page, 39);
	await expect(page.getByText("No matches in this round")).toBeVisible();
	await expect(page.locator("kv-seasons-pane .season").first()).toBeVisible();

	await control.moveClock(49 * HOUR);
	await chooseRound(page, 10);
	await expect(card(page, /Pinara|Northfield/)).toHaveCount(2);
	await expect(page.locator("kv-gameweeks .present")).toHaveText("12");
	await chooseRound(page, 11);
	await expect(card(page, /Pinara.*Northfield/)).toBeVisible();
	await expect(matches).toHaveCount(10);
	await expect(page).toHaveURL(/\/football\/7\/11\/\d+$/);
});

test("the address keeps what is shown, and the menu leads back to the start", async ({
	page,
}) => {
	await page.goto("/live-results");
	await expect(page).toHaveURL(/\/live-results\/cricket\/8\/8\/\d+$/);
	await page.getByRole("button", { name: /Football$/ }).click();
	await expect(page).toHaveURL(/\/football\/7\/11\/502$/);
	await card(page, /Lindhaven/).click();
	await expect(page).toHaveURL(/\/football\/7\/11\/605$/);
	await page.goBack();
	await expect(card(page, /Pinara/)).toHaveClass(/active/);
	await page.getByRole("link", { name: "Live", exact: true }).first().click();
	await expect(page).toHaveURL(/\/live-results\/cricket\/8\/8\/\d+$/);
	await expect(page.locator("kv-sport-selector .active")).toHaveText(/Cricket/);
});
