import type { Page } from "@playwright/test";
import type { Session } from "./control";
import { widgets } from "./widgets";

/** The password of everybody in the sample data. */
const PASSWORD = "Kelvane1";

/** What a browser keeps of somebody who is signed in at this site. */
export const storageOf = (
	origin: string,
	{ token, refreshToken }: Session,
) => ({
	cookies: [],
	origins: [
		{
			origin,
			localStorage: [
				{ name: "kvToken", value: token },
				{ name: "refreshToken", value: refreshToken },
			],
		},
	],
});

/** Fills in the log-in form that is open, and sends it. */
export async function logIn(
	page: Page,
	email = "anna@example.com",
	secret = PASSWORD,
): Promise<void> {
	const password = page.getByLabel("Password", { exact: true });
	await page.getByLabel("E-mail", { exact: true }).fill(email);
	await password.fill(secret);
	await password.press("Enter");
}

/** Logs in on a page without a form, as a dialog somewhere would. */
export const logInHere = async (page: Page, email = "anna@example.com") =>
	(await widgets(page)).evaluate(
		({ auth }, credentials) => auth.login("local", credentials),
		{ email, password: PASSWORD },
	);

/** Waits until a page knows this user, or nobody, through a reload too. */
export const expectUser = (page: Page, username: string | undefined) =>
	page.waitForFunction((name) => {
		const auth = Reflect.get(globalThis, "kvWidgets")?.auth;
		return auth && auth.current()?.username === name;
	}, username);
