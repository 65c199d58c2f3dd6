/*
 * Follows invitation links from the dashboard of one player to the team of another, for a running
 * tournament and for a private one. The inviting player and the guest have separate pages that
 * stay open throughout. At the end a third person, who has no invitation, opens the guest's
 * dashboard address and is turned away.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

/** Has the user of a page invite friends on a tournament's dashboard, and gives the link that he copies. */
async function invite(page: Page, tournament: number): Promise<string> {
	await page.goto(`/dashboard/${tournament}`);
	await page.getByRole("button", { name: "Invite friends" }).click();
	const link = page.locator("kv-share kv-clipboard");
	// innerText takes whatever is there at that moment, so the link has to have arrived before it
	// is read.
	await expect(link).toContainText("/s/");
	return link.innerText();
}

test("friends can enter by an invitation to a running tournament, and to a private one whose maker plays elsewhere", async ({
	page,
	control,
	expectFailure,
	openAs,
	signIn,
}) => {
	// Three people visit the heaviest pages.
	test.slow();
	const tournaments = await control.records("game/tournaments");
	const running = tournaments.find(
		({ gameType, name }) =>
			gameType === "football" && name === "Season Classic",
	);
	const [own] = await control.send<{ id: number }[]>("POST", "tournaments", {
		sport: "football",
		offers: [{ userId: 3, isPrivate: true }],
	});
	await signIn("anna@example.com");
	const marcus = await openAs("marcus@example.com");

	// The link is made on the inviting player's page, the team on the guest's.
	const enter = async (id: number) => {
		await page.goto(await invite(marcus, id));
		await page.locator("kv-team-creation-actions .autocomplete").click();
		await page.locator(".finish_step.active").click();
	};
	// Number turns a missing tournament into NaN, whose address leads to no dashboard, so the test
	// fails there.
	await enter(Number(running?.id));
	await page.locator("kv-prompt").getByText("Yes").click();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${running?.id}/\\d+`));
	// It costs nothing, so that nothing is asked.
	await enter(Number(own?.id));
	await expect(page).toHaveURL(new RegExp(`/dashboard/${own?.id}/\\d+`));

	const stranger = await openAs("ella@example.com");
	// Both refusals are announced before the visit that causes them.
	expectFailure("GET /game/fantasy_teams/relevant 404");
	expectFailure(/^GET \/game\/fantasy_teams\/\d+ 403$/);
	// The address names the tournament and the guest's team but carries no invitation, so knowing
	// it must not be enough.
	await stranger.goto(page.url());
	await expect(stranger.locator("kv-no-peeking")).toContainText("private");
});
