/*
 * Pays in by several methods and makes sure that nobody pays twice without wanting to. Answers get
 * lost, come back empty or are refused, tabs compete and sessions end; after each of these the
 * tests compare the stored payments with the number at the start, and mostly the balance too. That
 * number is the real proof, since one payment may take several requests. The player begins with
 * ₹500, from which the expected balances follow.
 */
import type { Page } from "@playwright/test";
import {
	card,
	cashier,
	chooseMethod,
	enterTwenty,
	payTwenty,
} from "./support/deposit";
import { type Control, expect, test } from "./support/journey";
import { logIn } from "./support/people";

const REQUESTS = "/wallet/v1/transaction_requests";

/**
 * Counts what is stored, not what was sent, for all users together; the tests compare it with an
 * earlier count.
 */
const payments = async (control: Control) =>
	(await control.records("wallet/transactionRequests")).length;

/** By the clocks of the services and of all tabs. */
async function passMinute(page: Page, control: Control) {
	await control.moveClock(60_000);
	// Playwright sets the clock for the whole context, so a tab opened later has this time as
	// well.
	await page.clock.setSystemTime(Date.now() + 60_000);
}

/** What the user can play with, as the cashier shows it. */
const balance = (page: Page) => cashier(page).locator("kv-balance-detailed");

test("a deposit whose answer gets lost is paid once", async ({
	page,
	control,
	expectFailure,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const before = await payments(control);
	const wizard = await chooseMethod(page, "Neteller");
	const { next, notice } = await enterTwenty(page, "12345");
	const button = wizard.locator("kv-button", { hasText: "Continue" });
	// Five digits are not a whole code, and the button stays shut until the sixth.
	await expect(button).toHaveAttribute("disabled");
	await wizard.getByLabel("Verification code").fill("123456");
	await expect(button).not.toHaveAttribute("disabled");

	// However often a browser sends it again by itself.
	await control.next({ method: "POST", path: REQUESTS, lose: true, times: 0 });
	expectFailure(`POST ${REQUESTS}`);
	await next.click();
	await expect(notice).toContainText("you won't pay twice");
	// The notice in the wizard is the only message; a second one beside it would say the same
	// thing twice.
	await expect(page.locator("kv-notification")).toHaveCount(0);
	await expect(notice).toBeFocused();
	await expect(card(page)).toHaveCount(0);
	await services.heal();
	// A different code this time: the repeated deposit has to be recognised although what was
	// typed has changed.
	await wizard.getByLabel("Verification code").fill("654321");
	await next.click();
	await expect(card(page)).toContainText("₹20");
	await expect(wizard).toHaveCount(0);
	// 500 and 20 once. Had both attempts counted, it would be 540.
	await expect(balance(page)).toContainText("520");
	expect(await payments(control)).toBe(before + 1);
});

test("a deposit of which the wallet told nothing is shown as such after a reload, and not paid again unasked", async ({
	page,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const before = await payments(control);
	expectFailure("StrayAnswer");
	await page.route(`**${REQUESTS}`, async (route) => {
		// The request does reach the wallet, so the deposit is booked, but the page gets an empty
		// object in place of the answer.
		await route.fetch();
		await route.fulfill({ json: {} });
	});
	const first = await payTwenty(page);
	await expect(first.notice).toContainText("you won't pay twice");
	await page.unroute(`**${REQUESTS}`);
	expectFailure(`POST ${REQUESTS} 429`);
	expectFailure("server.busy");
	// Being refused now says nothing about the first attempt, so the warning has to outlast it.
	await control.next({
		method: "POST",
		path: REQUESTS,
		status: 429,
		body: "server.busy",
	});
	await first.next.click();
	// Makes sure the refused request has been sent before the notice is read again; the same words
	// were there before it.
	await expect.poll(() => control.requests("POST", REQUESTS)).toHaveLength(2);
	await expect(first.notice).toContainText("you won't pay twice");

	await passMinute(page, control);
	const second = await payTwenty(page);
	await expect(second.notice).toContainText("already paid in ₹20.00");
	await expect(card(page)).toHaveCount(0);
	// The wizard has only pointed to the earlier payment, and nothing new is booked.
	expect(await payments(control)).toBe(before + 1);
	// Going on in spite of the notice is a clear wish for another deposit: 500 + 20 + 20 = 540.
	await second.next.click();
	await expect(card(page)).toContainText("₹20");
	await expect(balance(page)).toContainText("540");
	expect(await payments(control)).toBe(before + 2);
});

test("a lost deposit that another tab has finished isn't paid again by the first one", async ({
	page,
	control,
	expectFailure,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const before = await payments(control);
	const lost = { method: "POST", path: REQUESTS, lose: true, times: 0 };
	await control.next(lost);
	expectFailure(`POST ${REQUESTS}`);
	const first = await payTwenty(page);
	await expect(first.notice).toContainText("you won't pay twice");
	// Healed before the second tab opens, so that it can learn what became of the first deposit.
	await services.heal();

	await passMinute(page, control);
	const tab = await page.context().newPage();
	const second = await payTwenty(tab);
	await expect(second.notice).toContainText("already paid in ₹20.00");
	// Drops the requests noted so far, so that the list below holds only what the first tab sends
	// now.
	await control.forget();
	await first.next.click();
	// Exactly one request, answered as a success, yet the count stays at one payment: the first
	// tab gets the deposit that exists already.
	await expect
		.poll(() => control.requests("POST", REQUESTS))
		.toMatchObject([{ status: 200 }]);
	// From then on the other tab knows, too, that nothing is open any more.
	await expect(first.notice).toContainText("already paid in ₹20.00");
	expect(await payments(control)).toBe(before + 1);
	// In the second tab the player has been told, so this one is a new payment.
	await second.next.click();
	await expect(card(tab)).toContainText("₹20");
	expect(await payments(control)).toBe(before + 2);
});

test("a player pays in by card, with a bonus code, and comes back to the result", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const wizard = await chooseMethod(page, "card");
	const button = wizard.locator("kv-button", { hasText: "Continue" });
	await expect(wizard).toContainText("Pay in ₹10.50 or more.");
	await expect(button).toHaveAttribute("disabled");
	await wizard.getByText("₹50", { exact: true }).click();
	await expect(button).not.toHaveAttribute("disabled");
	// Typed key by key, as a person would, to show that the code is checked once as a whole and
	// not after each of its seven letters.
	await wizard.getByLabel("Bonus code").pressSequentially("welcome");
	await expect(wizard).toContainText("₹7.5,");
	const checks = await control.requests("POST", "/wallet/v1/bonus_codes/check");
	expect(checks.map(({ body }) => body)).toEqual([{ name: "welcome" }]);

	await wizard.getByText("Continue", { exact: true }).click();
	await page.waitForURL(/\/pay\/\d+$/);
	await expect(page.locator("dd").nth(1)).toHaveText("50.00");
	// The first request is looked at closely; any other would mean a second payment.
	const [sent, ...others] = await control.requests("POST", REQUESTS);
	expect(others).toEqual([]);
	expect(sent?.body).toMatchObject({
		transactionRequest: {
			operation: "deposit",
			amount: 50,
			bonusCodeId: 1,
			cancelUrl: expect.stringMatching(/\/canceled$/),
		},
	});

	await page.getByRole("button", { name: "Success", exact: true }).click();
	// The id in the address tells the cashier which payment to show a card for.
	await expect(page).toHaveURL(/\/cashier\/financial\?id=\d+$/);
	await expect(card(page)).toContainText("₹50");
	await expect(balance(page)).toContainText("550");
	await card(page).getByRole("button", { name: "Close" }).click();
	// Closing the card takes the id away too, which is why the reload below doesn't bring the card
	// back.
	await expect(page).toHaveURL(/\/cashier\/financial$/);
	await page.reload();
	await expect(balance(page)).toContainText("550");
	await expect(card(page)).toHaveCount(0);
});

test("a payment that is reported after the return is pending until then; one that was left can be made again", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// Stops at the payment provider's page, which each part of the test then leaves in another
	// way.
	const pay = async () => {
		const wizard = await chooseMethod(page, "Skrill");
		await wizard.getByText("₹100", { exact: true }).click();
		await wizard.getByText("Continue", { exact: true }).click();
		await page.waitForURL(/\/pay\/\d+$/);
	};
	await pay();
	// Left without paying: the balance stays, and the way forward still leads to the same kind of
	// page.
	await page.goBack();
	await expect(page).toHaveURL(/\/cashier\/financial$/);
	await expect(balance(page)).toContainText("₹500");
	await page.goForward();
	await expect(page).toHaveURL(/\/pay\/\d+$/);
	await page.goBack();
	// The payment left open before must not stand in the way of a new one.
	await pay();
	await page.getByRole("button", { name: /ten seconds/ }).click();
	await expect(card(page)).toContainText("isn't confirmed yet");
	await expect(balance(page)).toContainText("₹500");
	// Moves the clock of the services on by the ten seconds, so the test needn't wait for them.
	await control.moveClock(10_000);
	await expect(card(page)).toContainText("₹100");
	await expect(balance(page)).toContainText("₹600");

	await card(page).getByRole("button", { name: "Close" }).click();
	await pay();
	await page.getByRole("button", { name: "Cancel", exact: true }).click();
	await expect(page).toHaveURL(/\/cashier\/financial$/);
	// 500 and 100 from the payment that was confirmed; the one cancelled just now adds nothing.
	await expect(balance(page)).toContainText("₹600");
	await expect(card(page)).toHaveCount(0);
});

test("whose session has ended logs in above what he has typed, and pays once", async ({
	page,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const before = await payments(control);
	await chooseMethod(page, "Neteller");
	const { next } = await enterTwenty(page);
	// Ended at the services only, so the page learns of it when it tries to pay.
	await control.endSessions();
	expectFailure(/ 4\d\d$|user\.not_logged_in/);
	await next.click();
	await expect(page.getByText("Your session has ended")).toBeVisible();
	await logIn(page, "marcus@example.com");
	// Nobody presses Continue again: after the login the deposit goes on by itself, with what was
	// typed before.
	await expect(card(page)).toContainText("₹20");
	await expect(balance(page)).toContainText("₹520");
	// The attempt that was turned away for want of a session must not count as a payment.
	expect(await payments(control)).toBe(before + 1);
});
