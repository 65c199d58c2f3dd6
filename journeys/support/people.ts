import type { Page } from "@playwright/test";
import type { Session } from "./control";
import { widgets } from "./widgets";

/** The password of everybody in the sample data. */
const PASSWORD = "Kelvane1";

/** The guided tour would lie over the lobby of whoever signs in: they have closed it. */
const CLOSED_TOUR = {
	name: "walkthrough",
	value: JSON.stringify({ status: "stop" }),
};

/** What a browser keeps of this site, for somebody who is signed in or for a guest. */
export const storageOf = (
	origin: string,
	session?: Session,
	{ hasTour = false } = {},
) => ({
	cookies: [],
	origins: [
		{
			origin,
			localStorage: [
				...(hasTour ? [] : [CLOSED_TOUR]),
				...(session
					? [
							{ name: "kvToken", value: session.token },
							{ name: "refreshToken", value: session.refreshToken },
						]
					: []),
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
