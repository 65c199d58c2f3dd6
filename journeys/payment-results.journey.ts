/*
 * Checks what a player is told once a payment is over, whichever way he came to it. The first test
 * opens the result page for a pending, a declined and an approved deposit, and changes or breaks
 * what the services say while it is open. The others read the sentences meant for the phone app,
 * and go through a deposit with the keyboard until it is declined.
 */
import { expect, test } from "./support/journey";
import { hear } from "./support/tabs";

interface Payment {
	id: number;
	status: string;
	operation: string;
	amount: number;
	userId: number;
}

test("the page after a payment tells how it stands, and follows it", async ({
	context,
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const payments = await control.records<Payment>("wallet/transactionRequests");
	const [payer] = (
		await control.records<{ id: number; name: string }>("wallet/users")
	).filter(({ name }) => name === "marcus");
	// The data has to hold a deposit of this player in each status asked for: the cast hides an
	// `undefined`, and reading its `id` would end the test.
	const own = (status: string) =>
		payments.find(
			(one) =>
				one.userId === payer?.id &&
				one.operation === "deposit" &&
				one.status === status,
		) as Payment;
	const result = page.locator("zxt-success-payment-page");

	const pending = own("pending");
	const id = `wallet/transactionRequests/${pending.id}`;
	// Changed before the page opens. The half shows that amounts are written with two decimals:
	// 12.5 becomes 12.50.
	await control.change(id, { amount: 12.5, flow: "iframe" });
	await page.goto(`/success/${pending.id}`);
	await expect(result).toContainText("isn't confirmed yet");
	await expect(result).not.toContainText("is in your account");
	// Approved while the page is open, which has to find out by itself.
	await control.send("POST", "payments", {
		id: pending.id,
		status: "approved",
	});
	await expect(result).toContainText("₹ 12.50");
	await expect(result).toContainText("is in your account");

	const other = await context.newPage();
	await other.goto("/about");
	// The other tab has to be listening before the click, or it would miss the message.
	const told = await hear(other, "update:balance");
	await result.getByRole("button", { name: "To the games" }).click();
	expect(await told()).toHaveProperty("updated");
	await expect(page).toHaveURL(/\/tournaments/);

	await page.goto(`/success/${own("declined").id}`);
	await expect(result).toContainText("didn't go through");
	await result.getByRole("button", { name: "To the cashier" }).click();
	await expect(page).toHaveURL(/\/cashier/);

	const approved = own("approved").id;
	await services.fail(`GET /wallet/v1/transaction_requests/${approved}`);
	await page.goto(`/success/${approved}`);
	await expect(result).toContainText("couldn't check");
	// With nothing known about the payment, no amount may be shown.
	await expect(result).not.toContainText("₹");
	await services.heal();
	await result.getByRole("button", { name: "Try again" }).click();
	await expect(result).toContainText("is in your account");
});

test("the phone app's payments end with a sentence, whatever the address says", async ({
	page,
}) => {
	const heading = page.getByRole("heading", { level: 1 });
	// Only `success` earns thanks. The others are no ending, one with spaces in it, and one that
	// names something every plain object inherits, which a careless lookup in a table of texts
	// would find.
	for (const [address, text] of [
		["success", "Thank you!You can go back to the app now."],
		["", "Go back to the app to see your payment."],
		["Send%20it%20again", "Go back to the app to see your payment."],
		["constructor.name", "Go back to the app to see your payment."],
	] as const) {
		await page.goto(`/deposit-callback/${address}`);
		await expect(heading).toHaveText(text);
	}
});

test("who pays in by keyboard is led on by Enter, to the news that the deposit was declined", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/cashier");
	await page
		.locator("zxt-cashier-page")
		.getByRole("button", { name: "Deposit", exact: true })
		.click();
	// Each step is a dialog with a name of its own, so waiting for the name keeps the keys from
	// going to the step before.
	const reaches = (name: string) =>
		expect(page.getByRole("dialog", { name })).toBeVisible();
	await reaches("Deposit");
	await page.getByRole("button", { name: "Neteller" }).click();
	await reaches("How much");
	await page.getByLabel("enter your own").fill("20");
	await page.keyboard.press("Enter");
	await reaches("Neteller");
	const code = page.getByLabel("Verification code");
	await page.getByLabel("Your account there").fill("marcus@example.com");
	await page.keyboard.press("Enter");
	// With this code the deposit is declined.
	await code.fill("000000");
	await code.press("Enter");
	await reaches("Not completed");
	// The focus moves to the outcome, so that it is read out to those who don't see it.
	await expect(page.locator("kv-transaction-request-status")).toBeFocused();
});
