/*
 * Takes visitors through registration, log-in, a forgotten password and a social network, in a
 * real browser. The tests act on labels and roles as a person would and then check the page, its
 * address and who is signed in. `control` shows which requests the services received and prepares
 * their behaviour, and the page under `stage.services` holds the mails whose links the tests
 * follow. `expectFailure` comes before the steps whose requests are meant to fail.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { expectUser, logIn } from "./support/people";
import { hear } from "./support/tabs";

/**
 * Labels must match exactly, or `Password` would also find "Password again". Fields are filled in
 * the order of the record.
 */
const fill = async (page: Page, fields: Record<string, string>) => {
	for (const [label, value] of Object.entries(fields))
		await page.getByLabel(label, { exact: true }).fill(value);
};

test("a visitor registers, and confirms the address in a second tab", async ({
	page,
	context,
	control,
	stage,
}) => {
	// The plus sign is there for the address bar: it has to appear as `%2B` further down, since a
	// bare one can be read as a blank.
	const email = "anna+test@example.org";
	await page.goto("/auth/register_account");
	const submit = page.getByRole("button", { name: "Create my account" });
	await fill(page, {
		"E-mail": email,
		"User name": " anna-test ",
		"Password again": "Passw0rd",
	});
	await page.locator('[name="password"] input').fill("Passw0rd");
	// Filled fields are not enough: the button stays disabled until the boxes below are ticked.
	await expect(submit).toBeDisabled();
	for (const consent of await page.getByRole("checkbox").all())
		await consent.click({ position: { x: 10, y: 10 } });
	await submit.click();

	await expect(
		page.getByRole("heading", { name: "Welcome to the team, anna-test" }),
	).toBeVisible();
	await expect(page).toHaveURL("/auth/register/anna%2Btest@example.org");
	const [registration] = await control.requests("POST", "/auth/users");
	// The blanks typed around the user name must be gone from what is sent.
	expect(registration?.body).toEqual({
		email,
		username: "anna-test",
		password: "Passw0rd",
		confirmPassword: "Passw0rd",
	});

	// A page of the same context shares its storage with the first one, as a second tab does.
	const mailbox = await context.newPage();
	await mailbox.goto(`${stage.services}/mail`);
	await mailbox.getByRole("link", { name: "Confirm my address" }).click();
	await expect(
		mailbox.getByRole("heading", { name: "You are in!" }),
	).toBeVisible();
	await expectUser(mailbox, "anna-test");
	// Nobody has touched the first tab since; it has to notice the confirmation in the other one
	// by itself.
	await expectUser(page, "anna-test");
	await expect(page).toHaveURL(/\/tournaments/);
});

test("refused log-ins say why, and what to do", async ({
	page,
	expectFailure,
}) => {
	expectFailure("POST /auth/auth");
	await page.goto("/auth/login");
	const message = page.getByRole("alert");

	await logIn(page, "anna@example.com", "wrong");
	await expect(message).toHaveText(
		"That e-mail and password don't match. Try again.",
	);
	await expect(page.getByLabel("E-mail")).toHaveValue("anna@example.com");

	// Aborts a single request, as a lost connection would, so the log-in after it reaches the
	// service again.
	await page.route("**/auth/auth?", (route) => route.abort(), { times: 1 });
	await logIn(page, "anna@example.com");
	await expect(message).toContainText("You seem to be offline");

	// The password is accepted here, but the address is still unconfirmed, so a page that can send
	// the mail again takes the place of an alert.
	await logIn(page, "nina@example.com");
	await expect(
		page.getByRole("heading", { name: "Almost there, nina" }),
	).toBeVisible();
	await page.getByRole("button", { name: "Send it again" }).click();
	await expect(page.locator("kv-notification")).toHaveText(
		"Confirmation email sent!",
	);

	await page.goto("/auth/login");
	await logIn(page, "leo@example.com");
	await message.getByRole("link", { name: "This account is locked" }).click();
	await expect(page).toHaveURL("/forgot");
});

test("a forgotten password is replaced by a new one", async ({
	page,
	control,
	stage,
	expectFailure,
}) => {
	await page.goto("/forgot");
	// Blanks and capitals must not keep the mail from being sent; the log-in below uses the plain
	// lower-case address.
	await page.getByLabel("Your e-mail").fill(" Marcus@Example.com ");
	await page.getByLabel("Your e-mail").press("Enter");
	await expect(page.getByText("The mail is on its way.")).toBeVisible();

	await page.goto(`${stage.services}/mail`);
	const link = page.getByRole("link", { name: "Choose a new password" });
	// Kept for the end of the test, where the used link is opened a second time.
	const address = (await link.getAttribute("href")) ?? "";
	await link.click();
	await fill(page, { "New password": "Changed1", "Once more": "Changed1" });
	// The browser sends it again by itself, and the link serves once.
	await control.next({
		method: "PATCH",
		path: "/auth/auth/reset",
		lose: true,
	});
	expectFailure("PATCH /auth/auth/reset");
	await page.getByRole("button", { name: "Save" }).click();
	await expect(page.getByText("Log in with your new password")).toBeVisible();

	await expect(page).toHaveURL("/auth/login");
	// Logging in with the new password proves that the change was made, although the answer to it
	// was lost.
	await fill(page, { "E-mail": "marcus@example.com", Password: "Changed1" });
	await page.getByRole("button", { name: "Log in" }).last().click();
	await expect(page).toHaveURL(/\/tournaments/);
	await expectUser(page, "marcus");

	// The link has served once, so opening it again must fail and offer to ask for another.
	expectFailure("GET /auth/auth/reset");
	await page.goto(address);
	await page.getByRole("link", { name: "Ask for a new one" }).click();
	await expect(page).toHaveURL("/forgot");
});

test("a one-time password is asked for, and personal data are checked", async ({
	page,
	control,
}) => {
	await page.goto("/auth/login");
	await page.getByRole("switch").click();
	await fill(page, {
		"E-mail": "otto@example.com",
		Password: "Kelvane1",
	});
	const code = page.getByRole("textbox", { name: "One-time password" });
	await code.fill("123456");
	await code.press("Enter");
	await expectUser(page, "otto");
	await expect(page).toHaveURL(/\/tournaments/);

	// Signs in past the form: the token goes straight into the page's storage, and the next `goto`
	// loads the application with it.
	const dev = await control.signIn("dev@example.com");
	await page.evaluate(
		(token) => localStorage.setItem("kvToken", token),
		dev.token,
	);
	await page.goto("/auth/login");
	await expect(page.getByText("12 Harbour Road")).toBeVisible();
	// The wait begins before the click, because a load that came sooner would be missed.
	const reload = page.waitForEvent("load");
	await page.getByRole("button", { name: "All correct" }).click();
	await reload;
	await expect(page).toHaveURL(/\/tournaments/);
	// One request exactly: confirming must not send the data twice.
	expect(
		await control.requests("PATCH", "/auth/users/verifyProfile"),
	).toHaveLength(1);
});

test("a social network signs people in, but only those who asked for it", async ({
	page,
	context,
	control,
}) => {
	const useGoogle = async (who: RegExp) => {
		// Listens before the click, so that the new window cannot open unnoticed.
		const opened = context.waitForEvent("page");
		await page.getByRole("button", { name: "Continue with Google" }).click();
		const network = await opened;
		// The tab remembers that it has asked.
		await page.reload();
		await network.getByRole("link", { name: who }).click();
		await network.waitForEvent("close");
	};
	await page.goto("/auth/login");
	await useGoogle(/Somebody new/);
	await fill(page, { "User name": "newcomer" });
	await page.getByRole("button", { name: "Choose a user name" }).click();
	await expectUser(page, "newcomer");

	// Where the browser opens no second window, the network comes and goes in this one.
	await page.evaluate(() => localStorage.clear());
	await page.goto("/auth/login");
	// The loop signs `newcomer` up once more, so the account made above must not be there any
	// longer.
	await control.reset();
	for (const [who, name] of [
		["Anna", "anna"],
		["Somebody new", "newcomer"],
	] as const) {
		await page.evaluate(() => localStorage.clear());
		// Starts on a page other than the log-in, so that the address at the end of the round
		// shows that people return to where they were.
		await page.goto("/notifications");
		// Has to follow `goto`, since loading a page brings a fresh `window`. Returning null is
		// what a browser does when it blocks the new window.
		await page.evaluate(() => {
			window.open = () => null;
		});
		await page.getByRole("button", { name: "Continue with Google" }).click();
		await page.getByRole("link", { name: who }).click();
		// Only somebody without an account is asked for a user name; Anna is signed in at once.
		if (name === "newcomer") {
			await fill(page, { "User name": name });
			await page.getByRole("button", { name: "Choose a user name" }).click();
		}
		await expectUser(page, name);
		await expect(page).toHaveURL("/notifications");
	}

	// Somebody else's link must not sign anybody in, not even beside an open form.
	const token = await page.evaluate(() => localStorage.getItem("kvToken"));
	// The token was read before this clearing. It belongs to `newcomer`, who came last in the
	// loop, and still works while this page is signed out.
	await page.evaluate(() => localStorage.clear());
	await page.goto("/auth/login");
	await fill(page, { "E-mail": "marcus@example.com" });
	// Listening starts before the second page opens, and waiting for the message makes sure that
	// it has arrived before the form is completed.
	const message = await hear(page, "social:callback");
	const lure = await context.newPage();
	await lure.goto(`/auth/go?token=${token}`);
	await message();
	await fill(page, { Password: "Kelvane1" });
	await page.getByLabel("Password", { exact: true }).press("Enter");
	// The form's own user has to win over the one whose token the link carried.
	await expectUser(page, "marcus");
});
