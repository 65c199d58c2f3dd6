/*
 * Plays withdrawals and the end of a payment in a real browser, with `control` changing and
 * reading the records behind the page. The two withdrawal tests age Anna's deposits before she
 * signs in, since a recent deposit holds a withdrawal back. They then work through the
 * `kv-withdrawal` wizard, and the first test also compares the recorded requests with what was
 * typed. The remaining test changes a payment's status under an open page and then follows the
 * browser history.
 */
import type { Locator, Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

const REQUESTS = "/wallet/v1/transaction_requests";
const ANNA = 12;
const HOUR = 60 * 60 * 1000;

interface Payment {
	id: number;
	userId: number;
	operation: string;
	status: string;
}

/** Makes Anna's latest deposit so many hours old. */
async function depositedBefore(control: Control, hours: number) {
	const payments = await control.records<Payment>("wallet/transactionRequests");
	const deposits = payments.filter(
		({ operation, status, userId }) =>
			userId === ANNA && operation === "deposit" && status === "approved",
	);
	// With no matching deposit the loop below would change nothing, and the tests would go on with
	// deposits of an unknown age.
	expect(deposits).not.toEqual([]);
	const createdAt = new Date(Date.now() - hours * HOUR).toISOString();
	// All approved deposits get the same time, so the latest one has this age whichever it is.
	for (const { id } of deposits)
		await control.change(`wallet/transactionRequests/${id}`, { createdAt });
}

async function open(page: Page): Promise<Locator> {
	await page
		.locator("zxt-cashier-page")
		.getByRole("button", { name: "Withdraw", exact: true })
		.click();
	const wizard = page.locator("kv-withdrawal");
	// Waits until the wizard offers its payment method, and fails if there is more than one,
	// because callers click the method without naming it.
	await expect(wizard.locator("kv-payment-provider")).toHaveCount(1);
	return wizard;
}

/**
 * The keys are the labels of the form's fields, used to find them; the IBAN is also the value
 * expected in the request.
 */
const DETAILS = {
	IBAN: "NO9386011117947",
	"Name of the bank": "Harbour Bank",
	"Address of the bank": "1 Quay Street, Oslo",
	"Account number": "8601 11 17947",
	"Account holder": "Anna Holm",
};

test("a withdrawal waits for the latest deposit, and is asked for once, though its answer gets lost", async ({
	page,
	control,
	expectFailure,
	services,
	signIn,
}) => {
	await depositedBefore(control, 10);
	await signIn("anna@example.com");
	await page.goto("/cashier/gaming");
	const wizard = await open(page);
	const method = wizard.locator("kv-payment-provider");
	await expect(wizard).toContainText("72 hours");
	// A forced click skips Playwright's wait for an enabled element. The notice has to survive it:
	// 10 hours are short of the 72.
	await method.click({ force: true });
	await expect(wizard).toContainText("72 hours");
	await wizard.getByRole("button", { name: "Close" }).click();
	await expect(wizard).toHaveCount(0);

	await depositedBefore(control, 100);
	// `wizard` and `method` are locators, looked up anew at each use, so they also fit the wizard
	// that opens now. The deposits are 100 hours old, past the 72.
	await open(page);
	await method.click();
	const next = wizard.getByRole("button", { name: "Continue" });
	await wizard.getByLabel("Amount").fill("");
	// Typed key by key after clearing the field, as a user would. 20.50 has to appear as 21, and
	// the request below must carry 21 too.
	await wizard.getByLabel("Amount").pressSequentially("20.50");
	await next.click();
	await expect(wizard).toContainText("₹21");
	const submit = wizard.getByRole("button", { name: "Withdraw", exact: true });
	const toggles = wizard.getByRole("checkbox");
	const agree = async () => {
		// `all()` does not wait for elements, so the count has to settle first; otherwise the loop
		// could miss some toggles.
		await expect(toggles).toHaveCount(5);
		for (const toggle of await toggles.all()) {
			// Checked before each click, so the button must stay disabled after four of the five
			// toggles.
			await expect(submit).toHaveAttribute("disabled");
			await toggle.click();
		}
		await expect(submit).not.toHaveAttribute("disabled");
	};
	for (const [label, text] of Object.entries(DETAILS))
		await wizard.getByLabel(label).first().fill(text);
	await agree();
	await wizard.getByRole("button", { name: "Back" }).click();
	// Going back and forward again refills neither the amount nor the details, but the toggles
	// must all be agreed to anew.
	await method.click();
	await next.click();
	await agree();
	// The loss and the expected failure are both arranged before the click that sends the request.
	await control.next({ method: "POST", path: REQUESTS, lose: true, times: 0 });
	expectFailure(`POST ${REQUESTS}`);
	await submit.click();
	const notice = wizard.getByRole("alert");
	await expect(notice).toBeFocused();
	// The notice must fit completely into a narrow and a wide window.
	for (const [width, height] of [
		[390, 780],
		[1280, 720],
	] as const) {
		await page.setViewportSize({ width, height });
		await expect(notice).toBeInViewport({ ratio: 1 });
		// Nothing lies over it.
		await notice.click({ trial: true });
	}
	await services.heal();
	// The same IBAN with spaces in it: an edit between the attempts must not turn the retry into a
	// new payment.
	await wizard.getByLabel("IBAN").first().fill("NO93 8601 1117 947");
	await submit.dblclick();

	const card = page.locator("kv-transaction-request-status");
	await expect(card).toContainText("Pending");
	const requests = await control.requests("POST", REQUESTS);
	const [sent] = requests;
	const uuids = requests.map(({ body }) => (body as { uuid: string }).uuid);
	// Several requests may have been sent, but they must share one uuid. An empty list fails as
	// well, since its set has size 0.
	expect(new Set(uuids).size).toBe(1);
	expect(sent?.body).toMatchObject({
		transactionRequest: { amount: 21, iban: DETAILS.IBAN },
	});
	expect(sent?.body).not.toHaveProperty("transactionRequest.firstName");
	const money = page.locator("zxt-cashier-page kv-balance-detailed");
	for (const sum of ["79", "24", "108"]) await expect(money).toContainText(sum);
});

test("a payment that ends while somebody looks shows its end, and leaves the address with Back", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const payments = await control.records<Payment>("wallet/transactionRequests");
	const { id } = payments.find(({ status }) => status === "processing") ?? {};
	// Puts a page into the history behind the cashier, for the second Back to reach.
	await page.goto("/tournaments");
	await page.goto(`/cashier/financial?id=${id}`);
	const card = page.locator("kv-transaction-request-status");
	await expect(card).toContainText("Pending");
	// Sent while the card is open and without a reload, so the card has to notice the new status
	// by itself.
	await control.send("POST", "payments", { id, status: "approved" });
	await expect(card).toContainText("₹30");
	await page.goBack();
	await expect(card).toHaveCount(0);
	// The pattern ends after the path, so the `id` must be gone from the address.
	await expect(page).toHaveURL(/\/cashier\/financial$/);
	await page.goBack();
	await expect(page).toHaveURL(/\/tournaments/);
});

test("a withdrawal that its provider handles in a window of its own shows its end in the first one", async ({
	page,
	control,
	signIn,
}) => {
	await depositedBefore(control, 100);
	// Changed before the page loads, so that the wizard meets the provider in this form from the
	// start.
	await control.change("wallet/providers/2", {
		withdrawalType: "iframe",
		alias: "bank_transfer_india",
	});
	await signIn("anna@example.com");
	await page.goto("/cashier");
	await page
		.locator("zxt-cashier-page")
		.getByRole("button", { name: "Withdraw", exact: true })
		.click();
	const wizard = page.locator("kv-withdrawal");
	await wizard.locator("kv-payment-provider", { hasText: "Skrill" }).click();
	// Not awaited yet: the listener must exist before the click that opens the window, or the
	// event could be missed.
	const opening = page.waitForEvent("popup");
	await wizard.getByRole("button", { name: "Continue" }).click();
	const provider = await opening;
	await expect(wizard).toContainText("Pending");
	await provider.getByRole("button", { name: "Success", exact: true }).click();
	// Read in the first window, although the button was pressed in the other.
	await expect(wizard).toContainText("₹20");
	await expect(wizard).toContainText("Done");
});
