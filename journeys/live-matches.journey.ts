/*
 * Follows running cricket matches on the tournaments page while the clock of the services is
 * moved, first with a steady connection and then across a break. Both journeys read from the rooms
 * that the services report whether a page still listens.
 */
import { type Control, expect, test } from "./support/journey";

/** Whether a page hears of live matches. */
const isFollowed = async (control: Control) =>
	Object.keys(await control.rooms()).some((room) =>
		room.includes("live-results#"),
	);

test("the matches of a running tournament change while people look", async ({
	page,
	control,
}) => {
	await page.goto("/tournaments/cricket/admin_created/all/running");
	await page
		.getByRole("button", { name: /^Fixtures/ })
		.first()
		.click();
	const live = page
		.locator("kv-fixtures kv-match-status")
		.filter({ hasText: "Live" })
		.first();
	await expect(live).toBeVisible();
	const before = await live.textContent();

	await control.moveClock(10 * 60_000);
	await expect(live).not.toHaveText(before ?? "");

	expect(await isFollowed(control)).toBe(true);
	await page.keyboard.press("Escape");
	await page.getByRole("link", { name: "About" }).first().click();
	// Leaving the page must also leave the room, which may take a moment: hence the poll.
	await expect.poll(() => isFollowed(control)).toBe(false);
});

test("a match that ends during a short break reads as ended once the connection is back", async ({
	page,
	control,
	services,
}) => {
	await page.goto("/tournaments/cricket/admin_created/all/running");
	await page
		.getByRole("button", { name: /^Fixtures/ })
		.first()
		.click();
	const matches = page.locator("kv-fixtures kv-match-status");
	const team = await matches
		.filter({ hasText: "Live" })
		.first()
		.locator(".name")
		.first()
		.textContent();
	// Found by its team, since a filter for "Live" would lose the match as soon as it ends.
	const match = matches.filter({ hasText: team ?? "" });

	await services.cut(5000);
	await control.moveClock(5 * 60 * 60_000);
	// Being in the room again shows that the connection is back; only from then on do the 3
	// seconds count.
	await expect.poll(() => isFollowed(control), { timeout: 30_000 }).toBe(true);
	await expect(match).not.toContainText("Live", { timeout: 3000 });
});
