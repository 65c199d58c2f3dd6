/*
 * Checks the tournament editor from two sides: an operator who may change everything about a
 * tournament, and a player who may change a little of his own and nothing of another's. The first
 * test is one story in which renaming, removal and deletion follow each other on the same
 * tournament, so its steps can't be reordered. A second signed-in page stays open meanwhile to
 * show that a refund arrives there by itself. Requests are read back through `control` where the
 * screen alone can't prove the point.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

/** Football's next round for 10 and a fee of 1, which Marcus plays. */
const TOURNAMENT = 1003;

const editor = (page: Page) => page.locator("kv-edit-tournament");
const entries = (page: Page) => editor(page).locator("kv-row");
const balance = (page: Page) => page.locator("kv-header kv-balance");

/** The round's tournaments stand in one row of the lobby, and no other has one for 20. */
const lobbyRow = (page: Page) =>
	page
		.locator("kv-tournament-list kv-row")
		.filter({ has: page.getByRole("radio", { name: "₹22" }) });
/**
 * The label adds the fee to the stake: 10 + 1 = 11. The neighbour for 20 reads ₹22 in the same way
 * and serves to find the row, so the row is still found once this price is gone.
 */
const price = (page: Page) =>
	lobbyRow(page).getByRole("radio", { name: "₹11" });

/** The lobby opens on cricket. */
async function seeFootball(page: Page) {
	await page
		.locator("kv-sport-selector")
		.getByRole("button", { name: "Football" })
		.click();
	// Waits for football's league in the row, so that callers don't go on to pick a price from the
	// list shown before.
	await expect(lobbyRow(page)).toContainText("Meridian League");
}

async function agree(page: Page) {
	const yes = page.locator("kv-prompt").getByRole("button", { name: "Yes" });
	await yes.click();
}

test("an operator renames a tournament, takes somebody out and calls it off", async ({
	control,
	openAs,
	page,
	signIn,
}) => {
	// This page is opened before anything changes and isn't loaded again, so a new balance on it
	// must have come in live.
	const marcus = await openAs("marcus@example.com");
	await marcus.goto("/about");
	await expect(balance(marcus)).toContainText("₹500");

	await signIn("ada@example.com");
	await page.goto("/tournaments");
	await seeFootball(page);
	await price(page).click();
	const address = new RegExp(`/edit-tournament/${TOURNAMENT}$`);
	// The card is still about the tournament before.
	const edit = page
		.locator("kv-tournaments .card")
		.getByRole("link", { name: "Edit" });
	await expect(edit).toHaveAttribute("href", address);
	await edit.click();
	await expect(page).toHaveURL(address);

	const name = editor(page).getByLabel("Name");
	// Typed but not saved yet. The search that follows redraws the entries and must leave this
	// field alone, which is checked after it.
	await name.fill("Harvest Night");
	const read = `/game/tournaments/${TOURNAMENT}`;
	// The requests recorded so far are counted first, and slicing them off leaves those that the
	// search caused.
	const before = await control.requests("GET", read);
	await editor(page).getByRole("searchbox").pressSequentially("marcus");
	await expect(entries(page)).toHaveCount(1);
	const searches = (await control.requests("GET", read)).slice(before.length);
	// Six keys are typed, yet one request may go out, and it carries the whole word. A request for
	// each letter would make this list longer.
	expect(searches.map(({ query }) => query)).toEqual([
		"page=0&per_page=100&search=marcus",
	]);
	await expect(name).toHaveValue("Harvest Night");

	await entries(page).getByRole("button", { name: "Take out" }).click();
	await agree(page);
	await expect(entries(page)).toHaveCount(0);
	// Taking an entry out pays back stake and fee: 500 + 11 = 511.
	await expect(balance(marcus)).toContainText("₹511");

	await editor(page).getByRole("button", { name: "Save" }).click();
	await expect(page.locator("kv-notification").last()).toHaveText(
		"The tournament is saved.",
	);
	await page.getByRole("link", { name: "Tournaments" }).first().click();
	await seeFootball(page);
	await price(page).click();
	await expect(lobbyRow(page).locator(".headline")).toHaveText("Harvest Night");

	// One step back from the lobby has to be the editor again, which holds as long as choosing a
	// sport and a price there adds nothing to the history.
	await page.goBack();
	await editor(page)
		.getByRole("button", { name: "Delete the tournament" })
		.click();
	await agree(page);
	await expect(page).toHaveURL(/\/tournaments\b/);
	await seeFootball(page);
	// The row has been awaited through its ₹22 button by now, so a count of 0 means that this
	// price is gone and not that the list is still loading.
	await expect(price(page)).toHaveCount(0);
});

test("players edit what they have made, and nobody else's", async ({
	control,
	expectFailure,
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// Two free tournaments a day ahead, told apart by the `userId` on the first. The answer keeps
	// the order of the offers, on which the names `own` and `other` rely.
	const [own, other] = await control.offer({
		startsIn: 24 * 60 * 60,
		offers: [{ name: "Among friends", buyIn: 0, userId: 3 }, { buyIn: 0 }],
	});
	await page.goto(`/edit-tournament/${own?.id}`);
	await expect(editor(page).getByLabel("Name")).toHaveValue("Among friends");
	// Inputs and toggles are counted together, so any further setting that became open to a player
	// would fail here.
	await expect(editor(page).locator("input, kv-toggle")).toHaveCount(2);

	// The refusal is part of this test, so both of its traces are announced before the visit that
	// causes them.
	expectFailure(`GET /game/tournaments/${other?.id} 403`);
	expectFailure(/user.not_allowed/);
	await page.goto(`/edit-tournament/${other?.id}`);
	await expect(editor(page).getByRole("alert")).toContainText(
		"You aren't allowed to do that.",
	);
	// Checked after the message has appeared, since an editor that is still loading has no inputs
	// either.
	await expect(editor(page).locator("input")).toHaveCount(0);
});
