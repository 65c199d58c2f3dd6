/*
 * Plays through the life of a bet slip: picking prices, setting a stake, "Place", which only asks,
 * and "Confirm", which sends. The journeys check the request log and the balance along with the
 * screen, since the point is that a bet is paid once or not at all. Some change the odds or the
 * line meanwhile, others end the session, lose requests or use two tabs. `fillIn` prepares a slip
 * and hands back its last press, so that a test can decide when the bet is sent.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { expectUser, logIn } from "./support/people";

const MATCH = "/live-results/football/7/12/501";

interface Odds {
	id: number;
	bookId: number;
	odds: number;
}

/**
 * Finds a price by its text, and takes the first if several match. A price that has changed has to
 * be looked up by its new figure.
 */
const price = (page: Page, text: string) =>
	page.locator("kv-books .price").filter({ hasText: text }).first();

/**
 * Reads odds and winnings as they are at this moment, without waiting for them to change.
 */
const figures = (slip: ReturnType<Page["locator"]>) =>
	Promise.all([".overall", ".win"].map((one) => slip.locator(one).innerText()));

/** As the page's head has it. */
const balance = (page: Page) => page.locator("kv-balance").first();

test("a slip holds one price for each thing that can happen, and is placed as it was confirmed", async ({
	control,
	page,
	signIn,
}) => {
	await page.setViewportSize({ width: 1440, height: 900 });
	await signIn("marcus@example.com");
	await page.goto(MATCH);
	const slip = page.locator("kv-bet-slip");
	await price(page, "2.10").click();
	await slip.locator("input").fill("12");

	const player = page
		.locator("kv-lineups li")
		.filter({ has: page.locator(".books-count b", { hasText: "2" }) });
	await player.locator(".books-count").click();
	await price(page, "1.80").click();
	await price(page, "4.50").click();
	// Three prices were pressed, but two remain: 4.50 has taken the place of 1.80, while 2.10
	// belongs to something else.
	await expect(page.locator(".price.selected")).toHaveCount(2);
	await expect(slip.locator("li")).toHaveCount(2);
	await expect(slip.locator("input")).toHaveValue("12");
	// 2.10 × 4.50 = 9.45, and 12 times that is 113.40. Without the first pick 12 × 4.50 = 54.00 is
	// left.
	await expect(slip.locator(".win")).toContainText("113.40");
	await slip.locator(".remove").first().click();
	await expect(slip.locator(".win")).toContainText("54.00");

	await control.forget();
	await slip.locator(".place").click();
	await expect(slip.locator(".confirm")).toBeVisible();
	// "Place" has only opened the question so far; nothing may be sent before the confirmation.
	expect(await control.requests("POST", "/game/bet_slips")).toEqual([]);

	const [odds] = (await control.records<Odds>("game/odds")).filter(
		(one) => one.bookId === 11 && one.odds === 4.5,
	);
	// The price falls after the slip has asked for confirmation, so page and slip now differ.
	await control.change(`game/odds/${odds?.id}`, { odds: 4.2 });
	// Whoever comes back to a match sees its present prices, unless it was within a second.
	await expect(async () => {
		for (const team of ["Pinara", "Northfield"]) {
			await page
				.locator("kv-fixtures kv-match-status")
				.filter({ hasText: team })
				.click();
			await expect(page.locator("kv-results")).toContainText(team);
		}
		await player.locator(".books-count").click();
		await expect(price(page, "4.20")).toBeVisible({ timeout: 2000 });
	}).toPass();
	// The match shows 4.20, but the slip keeps the price that the player is being asked to
	// confirm.
	expect(await figures(slip)).toEqual(["4.50", expect.stringContaining("54")]);

	await slip.locator(".confirm").click();
	await expect(page.locator("kv-notification")).toContainText("is placed");
	await expect(slip).toHaveCount(0);
	const placed = await control.requests("POST", "/game/bet_slips");
	// The bet carries the price it was confirmed at, 4.5, and not the present 4.2.
	expect(placed.map(({ body }) => body)).toMatchObject([
		{ betSlip: { stake: 12, bets: [{ oddsId: odds?.id, lockedOdds: 4.5 }] } },
	]);
	// 500 less the stake of 12.
	await expect(balance(page)).toContainText("488");
});

test("a guest signs in to bet, learns what he lacks, and never pays twice", async ({
	control,
	expectFailure,
	page,
}) => {
	await page.setViewportSize({ width: 1440, height: 900 });
	await page.goto(MATCH);
	const slip = page.locator("kv-bet-slip");
	await price(page, "2.10").click();
	// The limit is 1000 and belongs to the range: a hundredth more disables the button, the round
	// sum doesn't.
	await slip.locator("input").fill("1000.01");
	await expect(slip.locator(".place")).toHaveAttribute("disabled");
	await slip.locator("input").fill("1000");
	await expect(slip.locator(".place")).not.toHaveAttribute("disabled");
	await slip.locator(".place").click();
	await logIn(page, "oscar@example.com");
	// The log-in alone must not send the bet that led to it; the guest still has to confirm.
	expect(await control.requests("POST", "/game/bet_slips")).toEqual([]);
	expectFailure(/bet_slips/);
	await slip.locator(".confirm").click();
	await expect(slip.locator(".message")).toContainText("0.00");
	await slip.locator(".deposit").click();
	await expect(page.locator("kv-deposit")).toBeVisible();
});

test("by keyboard alone a price leads to the slip, and the placed bet back to the price", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto(MATCH);
	const slip = page.getByRole("region", { name: "Bet slip" });
	// One key after another, as each may move the focus that the next one relies on.
	const press = async (...keys: string[]) => {
		for (const key of keys) await page.keyboard.press(key);
	};
	// Nobody presses, nor can the focus go to, what is not in sight yet.
	await expect(price(page, "2.10")).toBeVisible();
	await price(page, "2.10").press("Enter");
	await expect(page.locator("[aria-live=polite]")).toContainText("bet slip");
	await expect(slip).toBeVisible();
	// Past the other two prices of the match.
	await press("Tab", "Tab", "Tab", "Enter");
	await expect(slip).toBeFocused();
	await slip.getByRole("spinbutton", { name: "Stake" }).press("5");
	await slip.getByRole("button", { name: "Place bet" }).press("Enter");
	// The focus goes to the question and not to the button, so it is read before anything can be
	// confirmed.
	await expect(slip.getByText("Place this bet?")).toBeFocused();
	await press("Tab", "Enter");
	await expect(page.locator("[aria-live=polite]")).toContainText("is placed");
	// When the slip is gone the focus returns to the price where it all began, instead of getting
	// lost.
	await expect(price(page, "2.10")).toBeFocused();
});

test("who has picked a line that an operator makes another one of pays nothing, and reads what he had picked", async ({
	expectFailure,
	openAs,
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto(MATCH);
	const slip = page.locator("kv-bet-slip");
	const picks = slip.locator("li");
	await price(page, "2.10").click();
	const player = page.locator("kv-lineups li", { hasText: "Garrashaw" });
	// A locator is looked up anew at each use, so after the operator's change the same constant
	// leads to the new line.
	const line = page.locator("kv-lineups .price").first();
	await player.locator(".books-count").click();
	await line.click();
	await expect(picks.last()).toContainText("Over 4.5 points");
	await slip.locator("input").fill("10");
	await slip.locator(".place").click();

	// The operator works in a page of his own, so the player's slip stays open and learns nothing
	// from this test.
	const editor = await openAs("ada@example.com");
	await editor.goto("/moxley/7/12/501");
	const edited = editor.locator(".entry", { hasText: "Garrashaw" });
	await edited.locator(".books-count").click();
	await edited.getByText("Edit").click();
	// The figure stays 4.5 but now counts goals instead of points. A bet sent unchanged would mean
	// something else than what was picked.
	await edited.locator("kv-book select").selectOption("goals");
	await edited.getByText("Save", { exact: true }).click();
	await expect(edited).toContainText("Goals 4.5");

	expectFailure("POST /game/bet_slips 422");
	await page.bringToFront();
	await slip.locator(".confirm").click();
	await expect(slip.locator(".notice")).toContainText("no longer be bet on");
	// The slip keeps the old wording, so the player can see which pick has closed.
	await expect(picks.last()).toContainText(/Over 4.5 points.*Closed/);
	await expect(balance(page)).toContainText("500");

	await picks.last().locator(".remove").click();
	await line.click();
	// Pressed again, the line enters the slip with its new meaning, and this time the bet goes
	// through: 500 − 10 = 490.
	await expect(picks.last()).toContainText("Over 4.5 goals");
	await slip.locator(".place").click();
	await slip.locator(".confirm").click();
	await expect(page.locator("kv-notification")).toContainText("is placed");
	await expect(balance(page)).toContainText("490");
});

/** Fills in a slip; the result sends it. */
async function fillIn(tab: Page, stake: string) {
	await tab.bringToFront();
	await tab.goto(MATCH);
	await price(tab, "2.10").click();
	await tab.locator("kv-bet-slip input").fill(stake);
	await tab.locator("kv-bet-slip .place").click();
	// The confirmation is left to the caller, who can end the session or fill in another tab in
	// between.
	return async () => {
		await tab.bringToFront();
		await tab.locator("kv-bet-slip .confirm").click();
	};
}

test.describe("when the session has ended, and two tabs have sent a bet each", () => {
	let tabs: [Page, Page];
	const hint = (tab: Page) => tab.getByText("Your session has ended");
	const toast = (tab: Page) => tab.locator("kv-notification");

	test.beforeEach(async ({ control, expectFailure, page, signIn }) => {
		expectFailure(/ 401$|user\.not_logged_in/);
		await signIn("marcus@example.com");
		// Both tabs belong to one browser context, so they share their cookies and storage, and
		// with them the log-in.
		tabs = [page, await page.context().newPage()];
		const confirm = [await fillIn(tabs[0], "41"), await fillIn(tabs[1], "42")];
		// Comes after both slips are filled in and before either is confirmed, so each bet meets
		// the ended session.
		await control.endSessions();
		for (const [place, tab] of tabs.entries()) {
			await confirm[place]?.();
			await expect(hint(tab)).toBeVisible();
		}
	});

	test("one log-in places both", async () => {
		await logIn(tabs[0], "marcus@example.com");
		for (const tab of tabs) {
			await expect(toast(tab)).toContainText("is placed");
			// The stakes 41 and 42 make two separate bets, so neither tab may be told that just
			// one of them counted.
			await expect(toast(tab)).not.toContainText("only one");
			await expect(hint(tab)).toHaveCount(0);
		}
		// 500 − 41 − 42 = 417.
		await expect(balance(tabs[0])).toContainText("417");
	});

	test("whoever closes the log-in has placed nothing, and says so", async () => {
		await tabs[1].locator("kv-login .login-close").click();
		// Closing the log-in gives up this tab's bet alone; the other tab still waits with its
		// own.
		await expect(tabs[1].locator("kv-bet-slip .notice")).toHaveText(
			"Log in first.",
		);
		await logIn(tabs[0], "marcus@example.com");
		await expect(toast(tabs[0])).toContainText("is placed");
		// Only the 41 is gone. The 42 follows when the second tab confirms afresh, which leaves
		// 417.
		await expect(balance(tabs[0])).toContainText("459");
		// The log-in serves this tab, too.
		await tabs[1].bringToFront();
		for (const press of [".place", ".confirm"])
			await tabs[1].locator(`kv-bet-slip ${press}`).click();
		await expect(toast(tabs[1])).toContainText("is placed");
		await expect(balance(tabs[1])).toContainText("417");
	});

	test("somebody else's log-in places neither", async ({ control }) => {
		await control.forget();
		// Waits for both loads from before the log-in, as a tab may start over as soon as the user
		// changes.
		const afresh = tabs.map((tab) => tab.waitForEvent("load"));
		await logIn(tabs[0], "anna@example.com");
		await Promise.all(afresh);
		for (const tab of tabs) await expectUser(tab, "anna");
		// The bets were confirmed by marcus, so they must not be paid from anna's account.
		expect(await control.requests("POST", "/game/bet_slips")).toEqual([]);
	});
});

test("of two tabs' slips one is placed when the first gets lost, and neither tab claims it", async ({
	control,
	expectFailure,
	page,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const path = "/game/bet_slips";
	// Every attempt is dropped until `heal`, so the first tab can't know whether its bet has
	// arrived.
	await control.next({ method: "POST", path, drop: true, times: 0 });
	expectFailure(`POST ${path}`);
	// The inner call fills in the slip, and the second pair of brackets confirms it at once.
	await (await fillIn(page, "10"))();
	await expect(page.locator("kv-bet-slip .notice")).toContainText(
		"Confirm again to find out",
	);
	await services.heal();

	const tab = await page.context().newPage();
	await (await fillIn(tab, "20"))();
	const one = "One of the bets that you have sent is placed, but only one.";
	await expect(tab.locator("kv-notification")).toContainText(one);
	await page.bringToFront();
	// Confirming again must not place the 10 after all. The first tab gets the same message, as it
	// can't tell whose bet it was.
	await page.locator("kv-bet-slip .confirm").click();
	await expect(page.locator("kv-notification")).toContainText(one);
	// 500 − 20 = 480: the second tab's stake was taken, and the first tab's 10 wasn't.
	await expect(balance(page)).toContainText("480");

	// Whoever goes on to the next slip can still read it there.
	await price(page, "2.10").click();
	await page.locator("kv-bet-slip .place").click();
	// The notification goes with the next slip, so its text has to live on in the slip's own
	// notice.
	await expect(page.locator("kv-notification")).toHaveCount(0);
	await expect(page.locator("kv-bet-slip .notice")).toContainText(one);
});

test("a slip that is left and confirmed again, twice, is placed once", async ({
	control,
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto(MATCH);
	const slip = page.locator("kv-bet-slip");
	await price(page, "2.10").click();
	await slip.locator("input").fill("20");
	await slip.locator(".place").click();
	// Leaving the question and asking again must not count as another bet.
	await slip.locator(".back").click();
	await slip.locator(".place").click();
	// The second click comes before an answer can be expected, and must not send the bet again.
	await slip.locator(".confirm").dblclick();
	await expect(page.locator("kv-notification")).toContainText("is placed");
	expect(await control.requests("POST", "/game/bet_slips")).toHaveLength(1);
	await expect(balance(page)).toContainText("480");

	await page.goto("/cashier/gaming");
	await page.locator("kv-transactions-gaming .hyperlink").first().click();
	const details = page.locator("kv-bet-slip-details");
	// The cashier has to show the same bet as the slip did, with its stake and the pick's name.
	await expect(details.locator(".stake dd")).toHaveText("₹20.00");
	await expect(details.locator("li .name")).toHaveText("Northfield");
});
