/*
 * Takes a guest through one pick'em entry, from an unfinished ticket through log-in and payment to
 * the ranking, and compares the balance and the request sent with what the screen promised.
 */
import { expect, test } from "./support/journey";
import { logIn } from "./support/people";

test("a guest picks by system, logs in on the way, pays each combination, and follows the ranking", async ({
	control,
	page,
}) => {
	await page.goto("/pickem/972");
	const ticket = page.locator("kv-pickem-games");
	const balance = page.locator("kv-balance").first();
	await ticket.locator("kv-select select").selectOption("8");
	const missing = ticket.locator(".checklist .danger");
	await expect(missing).toHaveText([
		/A pick in every row/,
		/3 half/,
		/9 single/,
	]);
	await ticket.getByText("Pick for me").click();
	await expect(missing).toHaveCount(0);
	await ticket.getByText("Enter for ₹16").click();
	await logIn(page, "marcus@example.com");
	const question = page.locator("kv-prompt");
	// ₹14.4 and ₹1.6 are the parts of the ₹16 total; taking that from ₹500 leaves the ₹484 checked
	// below.
	for (const sum of ["₹14.4", "₹1.6", "₹16"])
		await expect(question).toContainText(sum);
	await question.getByText("Yes").click();

	await expect(page).toHaveURL(/\/tournaments\/football\/pickem\/\d+\/open$/);
	await expect(
		page.locator("kv-sport-selector [aria-pressed=true]"),
	).toContainText("Football");
	await expect(page.locator("kv-tournament-list kv-row").first()).toBeVisible();
	await expect(balance).toContainText("₹484");
	const [sent, ...others] = await control.requests(
		"POST",
		"/game/pickem_choices",
	);
	expect(others).toEqual([]);
	expect(sent?.body).toMatchObject({ tournamentId: 972 });
	// Nine single picks and three half ones with two outcomes each make 9 + 3 × 2 = 15 assertions.
	// The combinations are 2 × 2 × 2 = 8, at ₹2 each.
	expect(Object(sent?.body).assertions).toHaveLength(15);

	await page.goto("/my-games");
	await page.locator('kv-my-games a[href*="/dashboard/972/"]').first().click();
	await expect(page).toHaveURL(/\/dashboard\/972\/\d+\/12$/);
	const standings = page.locator("kv-dashboard kv-participants");
	await expect(standings.locator(".row.active").first()).toBeVisible();
	await expect(page.locator("kv-field")).toHaveCount(0);
});
