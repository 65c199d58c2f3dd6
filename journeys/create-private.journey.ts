/*
 * Makes a private fantasy game as a guest. The form is filled in and submitted before there is an
 * account, the log-in comes in between, and the game is then created without a second press. The
 * invitation is read back from the clipboard, which needs the permissions granted at the start.
 */
import { creation } from "./support/creation";
import { expect, test } from "./support/journey";
import { logIn } from "./support/people";

test("a guest makes a private game, logs in on the way, and gets the invitation for his friends", async ({
	page,
	context,
	control,
	stage,
}) => {
	await context.grantPermissions(["clipboard-read", "clipboard-write"]);
	const sent = () => control.requests("POST", "/game/tournaments");
	await page.goto("/create-tournament/fantasy");
	const { form, matches, submit, chooseSport } = creation(page);
	await chooseSport("Football");
	await matches.first().click();
	await form.getByText("Friends with the link").click();
	await expect(form.locator("kv-action-bar")).toContainText("₹11");
	await submit.click();
	await expect(page.getByLabel("Password", { exact: true })).toBeVisible();
	expect(await sent()).toEqual([]);

	await logIn(page, "marcus@example.com");
	const box = page.locator("kv-token");
	await expect(box).toBeVisible();
	const requests = await sent();
	// One request, and it still carries what was chosen before the log-in.
	expect(requests).toHaveLength(1);
	expect(requests[0]?.body).toMatchObject({
		tournament: { isPrivate: true, maxPlayersPerTeam: 6 },
	});
	await box.locator("kv-button").click();
	const copied = () => page.evaluate(() => navigator.clipboard.readText());
	await expect
		.poll(copied)
		.toMatch(new RegExp(`^${stage.site}/challenge/[^/]+\\.[^/]+$`));
	// Copying leaves the box open; closing it leads on to the new team.
	await expect(box).toBeVisible();
	await box.getByRole("button", { name: "Close" }).click();
	await expect(page).toHaveURL(/\/participate\/\d+\/new\//);
});
