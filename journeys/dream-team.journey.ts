/*
 * Drives the chapter of football's builder that names the best eleven of round 10. Two tests sign
 * in as Tara, open the builder through build, unfold the chapter by its title and measure its
 * place with expectInSight. The first then compares the list with the field and with one player's
 * matches, while the second uses holdBack to choose the order in which answers arrive. The last
 * signs in as Anna, for whom the chapter must be absent.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

/** Opens the builder of football's season, where ten rounds are over and the next is being played. */
async function build(page: Page, control: Control) {
	const tournaments = await control.records("game/tournaments");
	const classic = tournaments.find(
		({ gameType, name }) =>
			name === "Season Classic" && gameType === "football",
	);
	await page.goto(`/enter/${classic?.id}`);
	await expect(page.locator("kv-accordion.rules")).toBeVisible();
}

const title = (page: Page) => page.getByText("Dream team of round 10");

/** The card that stays at the top covers nothing of the chapter. */
async function expectInSight(page: Page) {
	// Gives the gap between the card's lower edge and the title's top: a card at 0 that is 60 high
	// and a title at 100 give 40. A negative number means that they overlap.
	const room = async () => {
		const card = await page.locator(".finalize").boundingBox();
		const head = await title(page).boundingBox();
		return (head?.y ?? 0) - (card?.y ?? 0) - (card?.height ?? 0);
	};
	// Polled, since the layout may still be moving when the rows have come.
	await expect.poll(room).toBeGreaterThan(0);
}

test("a tester sees the best team of the last round, as a list and on the field", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("tara@example.com");
	await build(page, control);
	await title(page).click();
	const rows = page.locator("kv-dream-team-list kv-row");
	await expect(rows).toHaveCount(11);
	await expect(rows.first()).toBeInViewport();
	await expectInSight(page);
	const names = await rows.locator(".name").allTextContents();
	const points = await rows.locator("kv-bubble").allTextContents();

	await page.getByText("See them on the field").click();
	const field = page.locator("kv-dream-team-field");
	for (const name of names)
		await expect(field.locator("kv-player", { hasText: name })).toHaveCount(1);
	// The bubbles must hold plain numbers, since any other text would turn the whole sum into NaN.
	const sum = points.reduce((total, one) => total + Number(one), 0);
	await expect(field.locator(".sums")).toContainText(`${sum}`);

	const [best = ""] = names;
	await field.locator("kv-player", { hasText: best }).locator(".name").click();
	const round = page.locator("kv-player-matches");
	await expect(round.locator("kv-player-stats")).not.toHaveCount(0);
	// Names and points were read from the same rows in the same order, so the first of each belong
	// together.
	await expect(round.locator(".total b")).toHaveText(points[0] ?? "");
});

/** Holds these answers back; the result lets them come. */
async function holdBack(page: Page, ...addresses: string[]) {
	let release = () => {};
	// The promise runs its callback at once, so release is already the real one when it is
	// returned. All addresses of one call share it.
	const isReleased = new Promise<void>((resolve) => {
		release = resolve;
	});
	for (const address of addresses)
		await page.route(`**/game/${address}`, async (route) => {
			await isReleased;
			await route.continue();
		});
	return release;
}

test("its chapter stays in sight when the rest of the page comes later", async ({
	page,
	control,
	signIn,
}) => {
	await page.setViewportSize({ width: 1440, height: 820 });
	await signIn("tara@example.com");
	// Two separate holds let the user's answer come before the rest. Both must stand before build
	// opens the page.
	const tellUser = await holdBack(page, "users/@me*");
	const fillPage = await holdBack(page, "real_players?*", "*/*/dream_team*");
	await build(page, control);
	tellUser();
	await title(page).click();
	await expect(page.locator("kv-dream-team-list kv-loader")).toBeVisible();
	fillPage();
	await expect(page.locator("kv-team-membership").first()).toBeVisible();
	await expect(page.locator("kv-dream-team-list kv-row")).toHaveCount(11);
	await expectInSight(page);
});

test("other players don't see it", async ({ page, control, signIn }) => {
	await signIn("anna@example.com");
	await build(page, control);
	// A count of zero would also hold on a page that is still loading, so this waits until the
	// rest is there.
	await page.waitForLoadState("networkidle");
	await expect(page.locator("kv-team-membership").first()).toBeVisible();
	await expect(page.locator("kv-accordion.dream-team")).toHaveCount(0);
});
