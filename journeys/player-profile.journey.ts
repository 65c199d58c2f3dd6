/*
 * Checks a player's profile from the places that lead to it: the live results, an address that
 * names the player, and the list, field and phone sheet of the team builder. The match rows are
 * looked up inside the profile, so matches elsewhere on the page don't count. Where requests are
 * counted after a page load, those noted earlier are cleared first. In the builder, a shared
 * helper checks the open profile and closes it again, so the next step finds the page uncovered.
 */
import type { Page } from "@playwright/test";
import { phone } from "./support/devices";
import { expect, test } from "./support/journey";

const profileOf = (page: Page) => page.locator("kv-player-profile");
const rows = (page: Page) => profileOf(page).locator("kv-player-match");

test("a player's two seasons, each with its own prices and matches", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com");
	await page.goto("/live-results/football/1/5/998");
	const name = page.locator("kv-player-stats-table").getByText("Fjelmark");
	await expect(name).toBeVisible();
	await control.forget();
	await name.click();

	const profile = profileOf(page);
	await expect(rows(page)).toHaveCount(4);
	await expect(rows(page).first()).toContainText("GW 4");
	const record = "/game/real_players/844";
	// Counted since the forget above, so the loading of the results page is left out. The profile
	// may ask for its player just once.
	expect(await control.requests("GET", record)).toHaveLength(1);
	await profile.getByText("Coming up").click();
	await expect(profile.getByText("No matches to come")).toBeVisible();

	await profile.getByText("Show earlier prices").click();
	const graph = profile.locator("kv-multi-line-graph").getByRole("img");
	await expect(graph).toHaveAccessibleName(/^GW 1: .*, GW 7: /);

	await profile.getByRole("combobox").selectOption({ label: "2027/28" });
	await expect(rows(page)).toHaveCount(3);
	// The count above is awaited first because all() takes what is there without waiting. This
	// season runs upwards, with index 0 as GW 1, while the other one began with GW 4.
	for (const [index, row] of (await rows(page).all()).entries())
		await expect(row).toContainText(`GW ${index + 1}`);
	await expect(profile.locator("kv-player-stat-tiles dd")).toHaveCount(0);
	await expect(profile.locator("kv-player-stat-tiles")).toContainText("No ");

	// Two quick clicks may store one mark only, which the single POST confirms.
	await profile.getByText("Add to favourites").dblclick();
	await expect(profile.getByText("Remove from favourites")).toBeVisible();
	const marks = "/game/favourite_players";
	expect(await control.requests("POST", marks)).toHaveLength(1);
	// The mark's own id is looked up while the record exists, since the DELETE below is addressed
	// by it and not by the player's id 844.
	const [mark] = (
		await control.records<{ id: number; realPlayerId: number }>(
			"game/favouritePlayers",
		)
	).filter(({ realPlayerId }) => realPlayerId === 844);
	await profile.getByText("Remove from favourites").click();
	await expect(profile.getByText("Add to favourites")).toBeVisible();
	expect(await control.requests("DELETE", `${marks}/${mark?.id}`)).toHaveLength(
		1,
	);
});

test("the profile's module comes with the first one, and can be asked for again", async ({
	page,
	expectFailure,
}) => {
	const module = /player-profile-.*\.js/;
	expectFailure(module);
	let asked = 0;
	// Each attempt is counted and answered with 404 until the route is taken away.
	await page.route(module, (route) => {
		asked++;
		return route.fulfill({ status: 404 });
	});
	await page.goto("/about");
	await expect(page.getByRole("heading").first()).toBeVisible();
	// An ordinary page must not ask for the module; the player in the next address makes it
	// necessary.
	expect(asked).toBe(0);
	await page.goto("/about?@show-player=player=844;season=1");
	const again = page.getByRole("button", { name: "Try again" });
	await expect(again).toBeVisible();
	// It may have gone with a new version of the site.
	const reload = page.waitForEvent("load");
	// The first try loads the whole page anew and fails again, as the route still stands. Once
	// that is removed, the second try succeeds.
	await again.click();
	await reload;
	await expect(again).toBeVisible();
	await page.unroute(module);
	await again.click();
	await expect(profileOf(page)).toContainText("Odin Fjelmark");
	await expect(again).toHaveCount(0);
	await page.getByRole("button", { name: "Close" }).click();
	// Closing the profile also takes the player out of the address.
	await expect(page).toHaveURL("/about");
});

test.describe("in the team builder", () => {
	// Without "as const", sport would widen from the literal to string.
	const build = { sport: "football" as const, offers: [{ buyIn: 0 }] };

	/** The profile that is open is about this player in the builder's season. */
	async function expectProfile(page: Page, name: string) {
		await expect(profileOf(page).getByRole("heading")).toContainText(name);
		await expect(rows(page).first()).toBeVisible();
		await page
			.locator("kv-modal")
			.getByRole("button", { name: "Close" })
			.click();
		// Waiting for the modal to go lets the caller click what it covered.
		await expect(page.locator("kv-modal")).toHaveCount(0);
	}

	test("list and field lead to a player's profile", async ({
		page,
		control,
	}) => {
		const [tournament] = await control.offer(build);
		await page.goto(`/enter/${tournament?.id}`);
		const row = page.locator("kv-team-membership").first();
		const name = (await row.locator(".name").textContent()) ?? "";
		await control.forget();
		await row.getByRole("button", { name: /^Info/ }).click();
		await expectProfile(page, name);
		const [request] = await control.requests("GET", "/game/real_players/*");
		expect(request?.query).toContain("season_id=7");
		// Who is looked at isn't picked.
		const card = page.locator("kv-field kv-player");
		await expect(card).toHaveCount(0);

		await row.click();
		// The click on the row itself has put a card on the field, and the same name must open
		// from there.
		await card.getByRole("button", { name: /^Info/ }).click();
		await expectProfile(page, name);
	});

	test("list and profile tell one price, and show one star", async ({
		page,
		signIn,
	}) => {
		await signIn("anna@example.com");
		await page.goto("/enter/1001");
		// His price has changed since the round in play.
		const row = page
			.locator("kv-team-membership")
			.filter({ hasText: "Till Hartenbrecht" });
		const star = row.locator(".player-favourite");
		await expect(star).toHaveAttribute("aria-pressed", "false");
		await row.getByRole("button", { name: /^Info/ }).click();
		const price = profileOf(page).locator(".prices dd").first();
		// The price is held against the list's own text and not a fixed sum, because the two
		// agreeing is the point.
		await expect(price).toHaveText(
			(await row.locator(".price").textContent()) ?? "",
		);
		await profileOf(page).getByText("Add to favourites").click();
		await expect(star).toHaveAttribute("aria-pressed", "true");
	});

	test.describe(() => {
		// The unnamed group confines the phone's settings to this one test.
		test.use(phone);

		test("on a phone, the sheet of a picked player does", async ({
			page,
			control,
		}) => {
			const [tournament] = await control.offer(build);
			await page.goto(`/enter/${tournament?.id}`);
			await page.locator("kv-field .place").first().click();
			const row = page.locator("kv-team-membership").first();
			const name = (await row.locator(".name").textContent()) ?? "";
			await row.click();
			await row.press("Escape");
			await page.locator("kv-field kv-player").first().click();
			const sheet = page.locator("kv-player-actions");
			await sheet.getByRole("button", { name: /^Info/ }).click();
			await expectProfile(page, name);
			// Closing the profile must not leave the sheet open underneath.
			await expect(sheet.getByRole("dialog")).toHaveCount(0);
		});
	});
});
