/*
 * Follows one credit from the administrator who enters it to the player who receives it, while the
 * first answers to its POST get lost. Two people have pages open at once: the player's stays on
 * the cashier from beginning to end, so his balance has to move from ₹0 to ₹25 without a reload.
 */
import { expect, test } from "./support/journey";

const CREDITS = "/wallet/v1/manual_credits";

test("an administrator's credit whose answer is lost is given once, and paid once it is approved", async ({
	page: ada,
	control,
	expectFailure,
	openAs,
	services,
	signIn,
}) => {
	const oscar = await openAs("oscar@example.com");
	await oscar.goto("/cashier");
	const balance = oscar.locator("kv-balance").first();
	await expect(balance).toContainText("₹0");

	await signIn("ada@example.com");
	await ada.goto("/manual-deposit/new");
	await ada.getByRole("textbox", { name: "User name" }).fill("oscar");
	const add = ada.getByRole("button", { name: /^Add credit/ });
	await expect(add).toHaveCount(1);
	await add.click();
	await ada.getByLabel("Amount").fill("25");
	// Browsers send a POST again by themselves, as often as they have used connections left.
	await control.next({ method: "POST", path: CREDITS, lose: true, times: 0 });
	expectFailure(`POST ${CREDITS}`);
	const create = ada.getByRole("button", { name: "Create" });
	// Two clicks on top of the lost answers: however many requests this makes, they have to end as
	// one credit.
	await create.dblclick();
	await expect(ada.getByRole("alert")).toContainText("may have been booked");
	await expect(ada.getByLabel("Amount")).toHaveValue("25");
	await services.heal();
	await create.click();
	const toast = ada.locator("kv-notification");
	await expect(toast).toContainText("25 credit added.");
	await expect(create).toBeHidden();

	await toast.getByRole("link").click();
	const requests = ada.locator(
		"kv-transactions-admin-financial kv-row:not(.admin-filters)",
	);
	// A list of one pattern asks for exactly one row, so a credit booked twice fails here.
	await expect(requests).toHaveText([/Manual Credit/]);
	// Playwright dismisses a dialog nobody listens for, so this has to come before the click on
	// Approve.
	ada.on("dialog", (dialog) => dialog.accept());
	await requests.getByRole("button", { name: "Approve" }).click();
	await expect(requests).toContainText("Approved");
	await expect(balance).toContainText("₹25");
});
