/*
 * Takes a player through the card for his limits: entering an amount, confirming it, being refused
 * a looser one, and excluding himself. The control makes single wallet requests fail or lose their
 * answer, to show that the card claims only what the wallet has stored. Reloads between the steps
 * tell stored values from those merely typed.
 */
import { expect, test } from "./support/journey";

const LIMIT = "/wallet/v1/users/*";

test("a player sets a limit, changes it, and is excluded only when the wallet has agreed", async ({
	page,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("anna@example.com");
	await page.goto("/profile");
	const card = page.locator("kv-user-account-limits");
	const amount = card.getByRole("spinbutton", { name: "Amount" });
	const toast = page.locator("kv-notification");
	const press = (name: string) =>
		card.getByRole("button", { name, exact: true }).click();
	// Gives the user from the latest request, or undefined if none was sent.
	const sent = async () => {
		const requests = await control.requests("PATCH", LIMIT);
		return (requests.at(-1)?.body as { user: object } | undefined)?.user;
	};

	// Two radio groups, each with one choice made.
	await expect(card.getByRole("radio", { checked: true })).toHaveText([
		"Stakes",
		"7 days",
	]);
	await expect(amount).toHaveValue("20");
	const save = card.getByRole("button", { name: "Save limit" });
	await amount.fill("");
	await expect(save).toBeDisabled();
	await amount.fill("-5");
	await expect(amount).toHaveAccessibleDescription(/from 0 to 10,000/);
	// The field held -5 before, so the 20 comes from this entry, without the excess decimals.
	await amount.fill("20.005");
	await expect(amount).toHaveValue("20");
	await amount.fill("");
	// Typed key by key, as the comma has to be dropped while typing.
	await amount.pressSequentially("10,000");
	await expect(amount).toHaveValue("10000");
	await amount.fill("50");
	await press("Save limit");
	await expect(card).toContainText("This limit runs from");
	// The first press only shows the period and leaves the field open; the second one saves.
	await expect(amount).toBeVisible();
	await press("Save limit");
	await expect(amount).toBeHidden();
	await expect(card).toContainText("₹50");

	await press("Change limit");
	await amount.fill("500");
	expectFailure(`PATCH /wallet/v1/users/`);
	await press("Save limit");
	await expect(toast.last()).toContainText("can only be made stricter");
	// A refused amount stays in the field for correction, while the reload brings back the stored
	// 50.
	await expect(amount).toHaveValue("500");
	await page.reload();
	await expect(card).toContainText("₹50");

	await press("Change limit");
	const exclude = async () => {
		await press("Exclude from playing");
		await page.locator("kv-prompt").getByText("Yes", { exact: true }).click();
	};
	// Fails only the exclusion; the limit saved after it goes through again.
	await control.next({ method: "PATCH", path: LIMIT, status: 500 });
	await exclude();
	await expect(toast.last()).toContainText("wasn't accepted");
	await expect(toast.last()).not.toContainText("stricter");
	await expect(card).not.toContainText("excluded");
	await press("Save limit");
	await expect(card).toContainText("Change limit");
	// The last request carries an ordinary period of seven days, with nothing left over from the
	// failed exclusion.
	expect(await sent()).toMatchObject({ selfProtectionDuration: 7 });

	await press("Change limit");
	// It is carried out, and the answer gets lost.
	await control.next({ method: "PATCH", path: LIMIT, lose: true, times: 0 });
	await exclude();
	await expect(card).toHaveText(/^This account is excluded/);
	await page.reload();
	// After a reload the text can't come from what the page remembered, so the exclusion is really
	// stored.
	await expect(card).toHaveText(/^This account is excluded/);
});
