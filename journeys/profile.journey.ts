/*
 * Walks through the profile page: personal data, the history of sign-ins, the game activity and
 * the wish for push messages. Saving takes two steps, the Save button and a confirmation, and the
 * tests cancel, repeat and refuse it to see what is kept. Where data is saved, the requests or the
 * stored records are checked as well, so a friendly message alone is not enough.
 */
import { expect, test } from "./support/journey";
import { logIn } from "./support/people";
import { goTo, widgets } from "./support/widgets";

test("a player completes her data with a PAN that nobody else has", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("ella@example.com");
	await page.goto("/profile");
	const pan = page.getByLabel("PAN*");
	// Names match in part and regardless of case, so without exact this would also find "Yes,
	// save".
	const save = page.getByRole("button", { name: "Save", exact: true });
	await expect(page.getByLabel("First name*")).toHaveValue("Ella");
	await expect(save).toBeDisabled();

	await pan.fill("AQLPL7741C");
	// Leaves the field, so that the check of the PAN doesn't depend on further typing.
	await pan.press("Tab");
	await expect(page.getByText("Another account has this PAN")).toBeVisible();
	await expect(save).toBeDisabled();

	await pan.fill("GHIJK5678L");
	await page.getByRole("combobox", { name: "State" }).selectOption("Goa");
	await expect(page.getByText("Another account has this PAN")).toBeHidden();
	await save.click();
	await page.getByRole("button", { name: "Cancel" }).click();
	await save.dblclick();
	await page.getByRole("button", { name: "Yes, save" }).click();
	await expect(page.locator("kv-notification")).toHaveText("Done.");
	const saves = await control.requests("PATCH", "/auth/users/1002");
	// One save was cancelled and the next double-clicked before it was confirmed, yet a single
	// PATCH may go out.
	expect(saves).toHaveLength(1);
	expect(saves[0]?.body).toMatchObject({ pan: "GHIJK5678L", state: "Goa" });

	await page.reload();
	await expect(pan).toHaveValue("GHIJK5678L");
	await expect(save).toBeEnabled();
});

test("a refused save keeps what was typed, and can be tried again", async ({
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("anna@example.com");
	await page.goto("/profile");
	const phone = page.getByLabel("Phone", { exact: true });
	const save = async () => {
		await page.getByRole("button", { name: "Save", exact: true }).click();
		await page.getByRole("button", { name: "Yes, save" }).click();
	};
	await expect(page.getByLabel("City*")).toBeDisabled();
	await phone.fill("5550199");
	await services.fail("PATCH /auth/users/1005", 403, "user.not_allowed");
	await save();
	const toasts = page.locator("kv-notification");
	await expect(toasts).toHaveText("These details can't be changed any more");
	await expect(phone).toHaveValue("5550199");

	await services.heal();
	await save();
	// The refusal's message may still be on screen, so the newest one is read.
	await expect(toasts.last()).toHaveText("Done.");
	// If the account were missing, the empty object would yield undefined, and the expectation
	// would fail instead of the destructuring.
	const { phoneNumber } =
		(await control.records("auth/accounts")).find(({ id }) => id === 1005) ??
		{};
	expect(phoneNumber).toBe("5550199");

	// Meanwhile an administrator looks at her documents again.
	const user = { id: 12, status: "in_process" };
	// The event alone must close the field, with no reload in between.
	await control.event("verifications:status", { user }, { user: 1005 });
	await expect(phone).toBeDisabled();
});

test("a guest signs in on the way, and turns the pages of her sign-ins", async ({
	page,
}) => {
	await page.setViewportSize({ width: 390, height: 844 });
	await page.goto("/profile");
	await logIn(page);

	await page.getByRole("button", { name: "Sign-ins" }).click();
	const history = page.locator("kv-login-history");
	const rows = history.locator("kv-row");
	await expect(rows).toHaveCount(10);
	await expect(rows.first()).toContainText("-");
	await history.getByRole("button", { name: "Last" }).click();
	// Ten sign-ins fill a page, and the last page holds the remaining five.
	await expect(rows).toHaveCount(5);
	await expect(rows.first()).toContainText("198.51.100.7");

	await page.getByRole("button", { name: "Game activity" }).click();
	const team = page.locator("kv-player-activity a").first();
	await expect(team).toHaveAttribute("href", /^\/dashboard\/\d+\/\d+$/);
	await expect(team).toHaveAttribute("target", /^team_\d+$/);
});

test("only fantasy entries lead from the game activity to a dashboard", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/profile");
	const activity = page.locator("kv-player-activity");
	const rows = activity.locator("kv-row:not([aria-hidden])");
	await expect(rows).toHaveCount(10);
	const pools = await control.records<{ game: string; uid: number }>(
		"wallet/pools",
	);
	// evaluateAll reads what is there at once, which is why the ten rows are awaited before it.
	const shown = await rows.locator(".tournament").evaluateAll((cells) =>
		cells.map((cell) => ({
			uid: Number(cell.textContent),
			isLink: Boolean(cell.querySelector("a")),
		})),
	);
	const fantasy = pools.filter(({ game }) => game === "fantasy");
	// Both kinds must be on the page, or the loop would prove nothing about one of them.
	expect(new Set(shown.map(({ isLink }) => isLink)).size).toBe(2);
	for (const { isLink, uid } of shown)
		expect(isLink).toBe(fantasy.some((pool) => pool.uid === uid));
});

test("push messages are wanted from the profile on, and the browser's refusal is told", async ({
	context,
	page,
	signIn,
}) => {
	// Some browsers refuse by themselves. With a list of what is granted, all others refuse the rest.
	await context.grantPermissions([]);
	await signIn("marcus@example.com");
	const card = page.locator("kv-notification-settings");
	const wish = card.getByRole("checkbox");
	const open = async () => {
		await page.goto("/about");
		// The site is built without push messages.
		await (await widgets(page)).evaluate(({ config }) => {
			// The key is set on the running page, so the profile is then reached with goTo;
			// page.goto would load the page afresh and drop the key.
			config.vapidPublicKey = "BEl62iUYgUivxIkv69yViEuiBIa";
		});
		await goTo(page, "/profile");
	};
	await open();
	await expect(card).toContainText("You get no notifications.");
	await wish.click();
	await expect(page.locator("kv-notification")).toHaveText(
		"You are on the list.",
	);
	// This starts from a fresh load, so the wish must have outlived the page on which it was made.
	await open();
	await expect(wish).toBeChecked();
	await expect(card).toContainText("Your browser blocks notifications.");
});
