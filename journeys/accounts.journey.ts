import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

const fill = async (page: Page, fields: Record<string, string>) => {
	for (const [label, value] of Object.entries(fields))
		await page.getByLabel(label, { exact: true }).fill(value);
};

const expectSignedIn = (page: Page, username: string) =>
	page.waitForFunction(
		(name) =>
			Reflect.get(globalThis, "kvWidgets")?.auth.current()?.username === name,
		username,
	);

test("a visitor registers, and confirms the address in a second tab", async ({
	page,
	context,
	control,
	stage,
}) => {
	const email = "anna+test@example.org";
	await page.goto("/auth/register_account");
	const submit = page.getByRole("button", { name: "Create my account" });
	await fill(page, {
		"E-mail": email,
		"User name": " anna-test ",
		"Password again": "Passw0rd",
	});
	await page.locator('[name="password"] input').fill("Passw0rd");
	await expect(submit).toBeDisabled();
	for (const consent of await page.getByRole("checkbox").all())
		await consent.click({ position: { x: 10, y: 10 } });
	await submit.click();

	await expect(
		page.getByRole("heading", { name: "Welcome to the team, anna-test" }),
	).toBeVisible();
	await expect(page).toHaveURL("/auth/register/anna%2Btest@example.org");
	const [registration] = await control.requests("POST", "/auth/users");
	expect(registration?.body).toEqual({
		email,
		username: "anna-test",
		password: "Passw0rd",
		confirmPassword: "Passw0rd",
	});

	const mailbox = await context.newPage();
	await mailbox.goto(`${stage.services}/mail`);
	await mailbox.getByRole("link", { name: "Confirm my address" }).click();
	await expect(
		mailbox.getByRole("heading", { name: "You are in!" }),
	).toBeVisible();
	await expectSignedIn(mailbox, "anna-test");
	await expectSignedIn(page, "anna-test");
	await expect(page).toHaveURL("/tournaments");
});

test("refused log-ins say why, and what to do", async ({
	page,
	context,
	expectFailure,
}) => {
	expectFailure("POST /auth/auth");
	await page.goto("/auth/login");
	const logIn = async (email: string, password: string) => {
		await fill(page, { "E-mail": email, Password: password });
		await page.getByLabel("Password", { exact: true }).press("Enter");
	};
	const message = page.getByRole("alert");

	await logIn("anna@example.com", "wrong");
	await expect(message).toHaveText(
		"That e-mail and password don't match. Try again.",
	);
	await expect(page.getByLabel("E-mail")).toHaveValue("anna@example.com");

	await context.setOffline(true);
	await logIn("anna@example.com", "Kelvane1");
	await expect(message).toContainText("You seem to be offline");
	await context.setOffline(false);

	await logIn("nina@example.com", "Kelvane1");
	await expect(
		page.getByRole("heading", { name: "Almost there, nina" }),
	).toBeVisible();
	await page.getByRole("button", { name: "Send it again" }).click();
	await expect(page.getByRole("status")).toHaveText("Confirmation email sent!");

	await page.goto("/auth/login");
	await logIn("leo@example.com", "Kelvane1");
	await message.getByRole("link", { name: "This account is locked" }).click();
	await expect(page).toHaveURL("/forgot");
});
