/*
 * Follows the cashier through its tabs, through the return from a payment, through failing
 * services and through a second browser tab. The tests find their way with the shared cashier and
 * card locators and count the rows of the list, which by default has 20. Where a particular
 * payment matters, paymentOf looks up its id in the stored records. Failures are set up before the
 * page is opened, so that its first requests already meet them, and healed before the test expects
 * the page to recover.
 */
import type { Page } from "@playwright/test";
import { card, cashier, enterTwenty } from "./support/deposit";
import { type Control, expect, test } from "./support/journey";
import { logIn } from "./support/people";

const rows = (page: Page) => cashier(page).locator("kv-row");

test("what is chosen at the cashier stays for all its tabs, and the address names the tab", async ({
	page,
	control,
}) => {
	await page.setViewportSize({ width: 900, height: 900 });
	await page.goto("/cashier");
	await logIn(page, "marcus@example.com");
	await page.waitForURL("/cashier/financial");
	await expect(rows(page)).toHaveCount(20);

	const head = cashier(page).locator("kv-table > header");
	await expect(head).toContainText("Paid by");
	await cashier(page).locator("kv-dropdown").click();
	await cashier(page).locator("kv-toggle", { hasText: "Paid by" }).click();
	await page.keyboard.press("Escape");
	await expect(head).not.toContainText("Paid by");
	await cashier(page).getByRole("combobox").selectOption("10");
	await expect(rows(page)).toHaveCount(10);

	await cashier(page).getByText("Games", { exact: true }).click();
	await page.waitForURL("/cashier/gaming");
	await expect(rows(page)).toHaveCount(10);
	// The wait for the popup has to begin before the click. If it were started afterwards, the new
	// tab could open unnoticed and the wait would run out.
	const [team] = await Promise.all([
		page.waitForEvent("popup"),
		cashier(page)
			.locator("kv-row button", { hasText: /^\d+$/ })
			.first()
			.click(),
	]);
	await expect(team).toHaveURL(/\/dashboard\/\d+\/\d+/);
	await team.close();

	await page.goBack();
	await page.waitForURL("/cashier/financial");
	await page.setViewportSize({ width: 1440, height: 900 });
	// Both choices were made at a width of 900 and have to outlast the other tab, the way back and
	// the wider window.
	await expect(rows(page)).toHaveCount(10);
	await expect(head).not.toContainText("Paid by");
	const limits = await control.requests(
		"GET",
		"/wallet/v1/transaction_requests/financial",
	);
	// The last request counts: the choice of 10 rows has to reach the service, not merely shorten
	// what the page shows.
	expect(limits.at(-1)?.query).toContain("limit=10");

	// The way in from elsewhere names no tab.
	await cashier(page).getByText("Games", { exact: true }).click();
	await page.waitForURL("/cashier/gaming");
	const header = page.locator("kv-header");
	// The header may hold this text more than once, so the click goes to what is visible at this
	// width.
	await header.getByText("Deposit").filter({ visible: true }).click();
	await page.waitForURL("/cashier/financial");
	await expect(rows(page)).toHaveCount(10);
});

/** Somebody's payment that has been approved. */
async function paymentOf(control: Control, name: string): Promise<number> {
	const users = await control.records("wallet/users");
	const payments = await control.records("wallet/transactionRequests");
	const user = users.find((one) => one.name === name);
	// The first match in stored order is taken. Without one, Number(undefined) gives NaN, which
	// then stands in the address instead of an id.
	const payment = payments.find(
		({ status, userId }) => status === "approved" && userId === user?.id,
	);
	return Number(payment?.id);
}

test("the cashier shows the payment that somebody comes back with, and none but his", async ({
	page,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const own = await paymentOf(control, "marcus");
	const foreign = await paymentOf(control, "anna");
	expectFailure(`GET /wallet/v1/transaction_requests/${foreign}`);
	// None of these may open the card: no id, an empty one, one that isn't a number, one's own id
	// with lang beside it, and somebody else's. The list has to fill all the same.
	for (const query of [
		"",
		"?id=",
		"?id=abc",
		`?id=${own}&lang=en`,
		`?id=${foreign}`,
	]) {
		await page.goto(`/cashier/financial${query}`);
		await expect(rows(page)).toHaveCount(20);
		await expect(card(page)).toHaveCount(0);
	}
	await page.goto(`/cashier?id=${own}`);
	await expect(card(page)).toContainText("₹");
	await card(page).getByRole("button", { name: "Close" }).click();
	await page.waitForURL("/cashier/financial");
	// Closing the card has taken the id out of the address, so loading the page again must not
	// bring the card back.
	await page.reload();
	await expect(rows(page)).toHaveCount(20);
	await expect(card(page)).toHaveCount(0);
});

// In the first case the session's own end already lies in the past. The second sets no end, so
// there it is endSessions below that makes the session useless.
for (const [how, age] of [
	["has run out", { age: 7200, left: -60 }],
	["was ended", { age: 60 }],
] as const)
	test(`whoever comes back to a session that ${how} signs in there, and sees the payment`, async ({
		page,
		control,
		expectFailure,
		signIn,
	}) => {
		const own = await paymentOf(control, "marcus");
		for (const [address, result] of [
			[`/cashier/financial?id=${own}`, card(page)],
			[`/success/${own}`, page.locator("zxt-success-payment-page")],
		] as const) {
			// Each pass needs a fresh sign-in, since the log-in of the pass before has left a
			// working session behind. Ending it only afterwards leaves the browser with a session
			// that is no longer accepted.
			await signIn("marcus@example.com", age);
			await control.endSessions();
			expectFailure(/ 401$|user\.not_logged_in/);
			await page.goto(address);
			await logIn(page, "marcus@example.com");
			await expect(result).toContainText("₹");
			// The address has to survive the log-in, with its query, as it is what names the
			// payment.
			await expect(page).toHaveURL(address);
		}
	});

test("whoever comes back while the wallet fails can ask for his payment again", async ({
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const own = await paymentOf(control, "marcus");
	await services.fail(`/wallet/v1/transaction_requests/${own}`);
	await page.goto(`/cashier/financial?id=${own}`);
	await expect(card(page)).toContainText("couldn't check");
	// The service has to work again before the button is pressed, or the second attempt would fail
	// like the first.
	await services.heal();
	await card(page).getByRole("button", { name: "Try again" }).click();
	await expect(card(page)).toContainText("₹");
});

test("a payment that waits for who pays can be begun anew once the services answer again", async ({
	page,
	services,
	signIn,
}) => {
	// The delay is set before the sign-in, so that the user's data is still on its way when the
	// deposit is begun. A minute is long enough to close the waiting window by hand.
	await services.slow("GET /auth/users/*", 60_000);
	await signIn("marcus@example.com");
	await page.goto("/cashier");
	const deposit = cashier(page).getByRole("button", {
		name: "Deposit",
		exact: true,
	});
	await deposit.click();
	const waiting = page.locator("kv-module-loader");
	await waiting.getByRole("button", { name: "Close" }).click();
	await expect(waiting).toHaveCount(0);
	await services.heal();
	// The first attempt was closed, so this click has to start a new one rather than wait for the
	// old.
	await deposit.click();
	await expect(page.locator("kv-deposit kv-payment-provider")).toHaveCount(3);
});

test("a deposit from the bar shows in every balance, also in another tab", async ({
	page,
	context,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// This tab is opened before the deposit and shows the old balance of ₹500. It isn't loaded
	// again, so the ₹520 below must reach it by itself.
	const other = await context.newPage();
	await other.goto("/cashier");
	await page.bringToFront();
	await page.goto("/tournaments");
	await page.getByRole("button", { name: "Account" }).click();
	const panel = page.locator("kv-header aside");
	await panel.getByRole("button", { name: "Deposit" }).click();
	await page.locator("kv-payment-provider", { hasText: "Neteller" }).click();
	await (await enterTwenty(page)).next.click();
	await expect(card(page)).toContainText("₹20");
	for (const tab of [page, other])
		await expect(tab.locator("kv-header kv-balance")).toContainText("₹520");
	await other.bringToFront();
	await expect(cashier(other).locator("kv-balance-detailed")).toContainText(
		"₹520",
	);
	await expect(rows(other).first()).toContainText("₹20.00");
});

const MONEY = "/wallet/v1/accounts/my";

test("money that couldn't be loaded comes by itself, and serves all who show it", async ({
	page,
	control,
	expectFailure,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const bar = page.locator("kv-header kv-balance");
	const panel = page.locator("kv-header aside");
	await services.fail(`GET ${MONEY}`);
	await page.goto("/tournaments");
	await page.getByRole("button", { name: "Account" }).click();
	await expect(panel).toContainText("Cashier");
	// The panel opens without the money, but leaves out what it can't know yet.
	await expect(panel).not.toContainText("Verified");
	await services.heal();
	// Nothing is pressed between the healing and this line: the page has to ask again on its own.
	await expect(bar).toContainText("₹500");
	await expect(panel).toContainText("Verified");
	await expect(panel.getByRole("button", { name: "Deposit" })).toBeVisible();

	// An answer without the money is none.
	expectFailure("StrayAnswer");
	// The answer is valid JSON and arrives without an error status, so the page has to notice for
	// itself that the balance is lacking.
	await control.next({ path: MONEY, text: "{}", times: 0 });
	await page.goto("/cashier");
	const purse = cashier(page).locator("kv-balance-detailed");
	const again = purse.getByRole("button", { name: "Try again" });
	await expect(again).toBeVisible();
	await services.heal();
	await again.click();
	// One press in the cashier has to fill the header's balance too.
	for (const place of [purse, bar]) await expect(place).toContainText("₹500");
});

test("a page that waits for a log-in opens after one in another tab", async ({
	page,
	context,
}) => {
	const other = await context.newPage();
	await other.goto("/cashier");
	// The other tab must already be waiting at its log-in form. Otherwise it might load after the
	// log-in and prove nothing.
	await expect(other.getByLabel("Password", { exact: true })).toBeVisible();
	await page.goto("/cashier");
	await logIn(page, "marcus@example.com");
	for (const tab of [page, other]) await expect(rows(tab)).toHaveCount(20);
});

test("a tab that was answered as a guest fills after a log-in in another one", async ({
	page,
	context,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("marcus@example.com");
	// The browser keeps its sign-in while the server ends the session, so the requests of the next
	// tab are answered with 401.
	await control.endSessions();
	expectFailure(/ 401$|user\.not_logged_in/);
	const other = await context.newPage();
	await other.goto("/cashier/tickets");
	// Where the page is slow, it has asked for the log-in by then.
	const failure = other.getByText("Try again");
	// Either sign will do, and both may be there at once, hence first(), as Playwright refuses an
	// expectation on two elements. Attached is enough, because one may cover the other.
	await expect(failure.or(other.locator("kv-login")).first()).toBeAttached();
	await page.goto("/cashier");
	await logIn(page, "marcus@example.com");
	await expect(rows(page)).toHaveCount(20);
	await other.bringToFront();
	await expect(other.getByText("You have no tickets yet.")).toBeVisible();
});
