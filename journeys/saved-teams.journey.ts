/*
 * Drives the picker of saved teams in a browser, once to put a team into the builder and once to
 * star and delete teams. Both tests sign in as Anna and then call `open`, which asks `nextRound`
 * for a fitting tournament and leaves the picker showing its first ten teams. The counts lean on
 * the stored data: eleven teams, shown ten to a page. Each test first makes a request fail and
 * then lets the same kind of request through, so the order of its steps matters.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";
import { lineUpOf } from "./support/line-up";

interface Game {
	id: number;
	gameType: string;
	status: string;
	type: string;
	matchCollectionId: number;
}

/** Football's next full round, for which Anna has eleven saved teams. */
async function nextRound(control: Control): Promise<number> {
	const collections = await control.records("game/matchCollections");
	const full = collections.filter(({ fullRound }) => fullRound === true);
	const tournament = (await control.records<Game>("game/tournaments"))
		.filter(({ gameType }) => gameType === "football")
		.filter(({ status, type }) => status === "waiting" && type === "fantasy")
		.find(({ matchCollectionId }) =>
			full.some(({ id }) => id === matchCollectionId),
		);
	// Stops here with a plain message; otherwise the journey would fail later, on an address
	// without a tournament.
	if (!tournament) throw new Error("No tournament");
	return tournament.id;
}

const picker = (page: Page) => page.locator("kv-saved-teams");
const team = (page: Page, name: string) =>
	picker(page).getByRole("listitem").filter({ hasText: name });
const players = (page: Page) => page.locator("kv-field kv-player");

/** Opens the builder, and in it the saved teams. */
async function open(page: Page, control: Control) {
	await page.goto(`/participate/${await nextRound(control)}/new`);
	await page.locator("kv-team-membership").first().click();
	// One player stands in the line-up before a saved team is loaded. The first test counts one
	// again after its failure, to show that nothing was replaced.
	await expect(players(page)).toHaveCount(1);
	await page.locator("kv-team-creation-actions .saved_teams").click();
	await expect(picker(page).getByRole("listitem")).toHaveCount(10);
}

test("a saved team takes the place of the line-up, but only when it has come", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("TimeoutError");
	await signIn("anna@example.com");
	await page.clock.install();
	// The handler neither answers nor passes the request on, so only the page's own time limit can
	// end it.
	await page.route("**/saved_teams/*", () => {});
	await open(page, control);
	const before = page.url();
	await team(page, "Derby day").getByText("Derby day").click();
	// This is the page's time, so nobody waits 31 seconds. The clock has to be installed before
	// the page opens for its timers to follow.
	await page.clock.runFor(31_000);
	await expect(page.locator("kv-notification")).toContainText("No connection");
	await expect(players(page)).toHaveCount(1);
	expect(page.url()).toBe(before);

	await page.unroute("**/saved_teams/*");
	// The picker has stayed open after the failure, so another team can be chosen without calling
	// `open` again.
	await team(page, "Home games only").getByText("Home games only").click();
	await expect(picker(page)).toHaveCount(0);
	await expect(page.locator(".finish_step")).toBeEnabled();
	expect(lineUpOf(page)).toMatchObject({
		c: expect.any(Number),
		vc: expect.any(Number),
		f: expect.any(Array),
	});
});

test("stars and deletions hold, or are taken back", async ({
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("anna@example.com");
	await open(page, control);
	const star = (name: string) =>
		team(page, name).getByRole("button", { name: "is a favourite" });
	const favourites = picker(page).locator("kv-tab", { hasText: "Favourites" });
	const all = picker(page).locator("kv-tab", { hasText: "All my teams" });
	/** Reads why the last change has failed, and puts that away. */
	const readFailure = async () => {
		const toast = page.locator("kv-notification");
		// The click waits until a notification is there, so this fails if no failure is reported.
		// The notification has to be gone afterwards, or the next call could take it for a new
		// one.
		await toast.locator(".kvs-notification_close_btn").click();
		await expect(toast).toHaveCount(0);
	};

	await star("Home games only").click();
	const changes = () => control.requests("PATCH", "/game/saved_teams/*");
	// The first change must have arrived before changes are made to fail, or it could be refused
	// as well.
	await expect.poll(changes).toHaveLength(1);
	await services.fail("PATCH /game/saved_teams/*");
	await star("Derby day").click();
	await readFailure();
	await expect(star("Derby day")).toHaveAttribute("aria-pressed", "false");
	await services.heal();
	await favourites.click();
	// "Home games only" is among the four. "Derby day" would make a fifth if its refused star had
	// held.
	await expect(picker(page).getByRole("listitem")).toHaveCount(4);
	await star("Home games only").click();
	await expect(team(page, "Home games only")).toHaveCount(0);

	await all.click();
	await expect(picker(page).getByRole("listitem")).toHaveCount(10);
	await picker(page).getByRole("button", { name: "next" }).click();
	await expect(picker(page).getByRole("listitem")).toHaveCount(1);
	await picker(page).getByRole("button", { name: "Delete teams" }).click();
	const bin = team(page, "Early birds").getByRole("button", { name: "Delete" });
	await services.fail("DELETE /game/saved_teams/*");
	await bin.click();
	await readFailure();
	await expect(bin).not.toHaveAttribute("aria-disabled");
	await services.heal();
	// Both clicks hit the same button, but only one request may come of them.
	await bin.dblclick();
	// The second page held just the eleventh team. With that gone the picker falls back to the
	// first page, and ten teams need no paging.
	await expect(picker(page).getByRole("listitem")).toHaveCount(10);
	await expect(picker(page).getByText("Page")).toHaveCount(0);
	// One is the refused deletion and one the successful. A third would be the second half of the
	// double click.
	expect(await control.requests("DELETE", "/game/saved_teams*")).toHaveLength(
		2,
	);
});
