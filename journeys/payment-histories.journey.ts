/*
 * Goes through a player's payments and the ledger of his games, and checks the lists against the
 * requests the services received. The tests cover paging, order and size, cancelling a withdrawal,
 * the way from a refund to its team, a page that fails to load, and an entry that appears while
 * the ledger is open. The helpers read the query of the payment requests, which shows what was
 * asked for and not only what is on the screen.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

const PAYMENTS = "/wallet/v1/transaction_requests";

/** What the payments were asked for, each time. */
const asked = async (control: Control) =>
	(await control.requests("GET", `${PAYMENTS}/financial`)).map(
		({ query }) => query,
	);

const lastAsked = async (control: Control) => (await asked(control)).at(-1);

const payments = (page: Page) =>
	page.locator("kv-transactions-financial kv-row");

/**
 * The text has to match as a whole, so a short id isn't found inside a longer one.
 */
const cell = (page: Page, column: string, text: string) =>
	page.locator(`kv-row .${column}`).getByText(text, { exact: true });

test("a player goes through his payments page by page, and by amount", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/cashier");
	const size = page.getByRole("combobox", { name: "rows per page" });
	await size.selectOption("10");
	const next = page.getByRole("button", { name: "Next page" });
	for (const number of [2, 3, 4]) {
		await next.click();
		await expect(page.getByText(`Page ${number}/`)).toBeVisible();
	}
	// The query counts pages from zero: what the player sees as page 4 is `page=3`.
	await expect.poll(() => lastAsked(control)).toContain("page=3&limit=10");
	// Until the list has come to rest, the first row may still be one of the page before.
	await expect(page.locator("[aria-busy=true]")).toHaveCount(0);
	const first =
		(await payments(page).first().locator(".id").textContent()) ?? "";
	// The player keeps his place when the size changes. The first row of the fourth page of 10 is
	// number 31, and with 20 to a page that is on the second, `page=1`.
	await size.selectOption("20");
	await expect(payments(page)).toHaveCount(20);
	expect(await lastAsked(control)).toContain("page=1&limit=20");
	await expect(cell(page, "id", first)).toBeVisible();

	const amount = page.getByRole("button", { name: "Amount" });
	// The first click puts the largest amounts on top, the second the smallest, and both stay on
	// the second page.
	for (const way of ["true", "false"]) {
		await amount.click();
		await expect
			.poll(() => lastAsked(control))
			.toContain(`descending=${way}&order=amount&page=1`);
	}
});

test("a player cancels a withdrawal that waits, once he is sure", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/cashier");
	const row = payments(page).filter({ hasText: "Withdrawal" }).first();
	await expect(row).toContainText("₹20.00");
	await expect(row).toContainText("Requested");
	const cancel = row.getByRole("button", { name: "Cancel: Withdrawal ₹20" });
	const deleted = () => control.requests("DELETE", `${PAYMENTS}/*`);

	// For one question only, so that the next one can be accepted.
	page.once("dialog", (question) => question.dismiss());
	await cancel.click();
	expect(await deleted()).toEqual([]);

	page.on("dialog", (question) => question.accept());
	// Counted before the click, to show below that the list was fetched anew afterwards.
	const { length } = await asked(control);
	// The second click must not send a second DELETE.
	await cancel.dblclick();
	await expect(row).toContainText("Cancelled");
	// Somebody at the keyboard keeps his place in the list.
	await expect(row).toBeFocused();
	expect(await deleted()).toHaveLength(1);
	expect((await asked(control)).length).toBeGreaterThan(length);
	// The ₹20 of the withdrawal are back on top of the ₹500 he had.
	await expect(
		page.locator("zxt-cashier-page kv-balance-detailed"),
	).toContainText("₹520");
});

test("a player sees what games have moved, and finds the team behind it", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/cashier/gaming");
	const refund = page
		.locator("kv-transactions-gaming kv-row")
		.filter({ hasText: "Entry refunded" })
		.filter({ hasText: "₹2" })
		.first();
	await expect(refund.locator(".debit")).toHaveText("₹2");
	await expect(refund.locator(".credit")).toHaveText("");
	// Waited for before the click, since a tab that opens earlier would go unnoticed.
	const tab = page.waitForEvent("popup");
	await refund.locator(".pool button").click();
	await expect(await tab).toHaveURL(/\/dashboard\/\d+\/\d+/);
});

test("a page that fails to load shows nothing of the one before, and the next begins at its start", async ({
	page,
	control,
	expectFailure,
	services,
	signIn,
}) => {
	// In a window this narrow each payment is a card that unfolds.
	await page.setViewportSize({ width: 390, height: 800 });
	await signIn("marcus@example.com");
	await page.goto("/cashier");
	const list = page.locator("kv-transactions-financial");
	const cards = list.locator("kv-accordion");
	await expect(cards).toHaveCount(20);
	const next = list.getByRole("button", { name: "Next page" });
	await next.click();
	await expect(list.getByText("Page 2/")).toBeAttached();
	// The button lies below twenty cards, so the list has to scroll back to its beginning by
	// itself.
	await expect(cards.first()).toBeInViewport();

	expectFailure("StrayAnswer");
	const path = `${PAYMENTS}/financial`;
	// An answer that arrives but holds no payments, and goes on doing so until the services are
	// healed.
	await control.next({ path, text: "{}", times: 0 });
	await next.click();
	const again = list.getByRole("button", { name: "Try again" });
	await expect(again).toBeInViewport();
	// The list names the page that was asked for, though the cards of page 2 are gone and none
	// have replaced them.
	await expect(list.getByText("Page 3/")).toBeVisible();
	await expect(cards).toHaveCount(0);
	await services.heal();
	await again.click();
	// The rest after two full pages: 45 payments in all.
	await expect(cards).toHaveCount(5);
});

test("the ledger follows the money", async ({ page, control, signIn }) => {
	await signIn("marcus@example.com");
	await page.goto("/cashier/gaming");
	const entries = page.locator("kv-transactions-gaming kv-row");
	await expect(entries).toHaveCount(20);
	const requests = await control.records("wallet/transactionRequests");
	const pending = requests.find(
		({ amount, status }) => status === "pending" && amount === 50,
	);
	// The approval comes from outside the page, and the open ledger has to show it without a
	// reload.
	await control.send("POST", "payments", {
		id: pending?.id,
		status: "approved",
	});
	await expect(entries.first()).toContainText("Deposit");
	await expect(entries.first().locator(".debit")).toHaveText("₹50");
});
