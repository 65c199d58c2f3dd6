import { randomUUID } from "node:crypto";
import type { BrowserContext, Page } from "@playwright/test";
import type { Session } from "./control";
import { widgets } from "./widgets";

/** The password of everybody in the sample data. */
const PASSWORD = "Kelvane1";

/** The guided tour would lie over the lobby of whoever signs in: they have closed it. */
const CLOSED_TOUR = { walkthrough: JSON.stringify({ status: "stop" }) };

/**
 * Puts values into the site's storage before its next page begins. Playwright's own way opens a page for
 * it, which takes as long as a short journey.
 */
async function keep(
	context: BrowserContext,
	origin: string,
	values: Record<string, string>,
): Promise<void> {
	// The page that finds it takes it away: what the site has changed since then stays.
	const once = `keep-${randomUUID()}`;
	await context.addCookies([{ name: once, value: "1", url: origin }]);
	await context.addInitScript(
		({ once, origin, values }) => {
			if (self.origin !== origin || !document.cookie.includes(once)) return;
			// biome-ignore lint/suspicious/noDocumentCookie: the other way is too late for the page
			document.cookie = `${once}=; max-age=0; path=/`;
			for (const [name, value] of Object.entries(values))
				localStorage.setItem(name, value);
		},
		{ once, origin, values },
	);
}

/** Keeps the guided tour away from a browser at this site. */
export const closeTour = (context: BrowserContext, origin: string) =>
	keep(context, origin, CLOSED_TOUR);

/** Signs a browser in at this site, from its next page on. */
export const useSession = (
	context: BrowserContext,
	origin: string,
	{ token, refreshToken }: Session,
	{ hasTour = false } = {},
) =>
	keep(context, origin, {
		...(!hasTour && CLOSED_TOUR),
		kvToken: token,
		refreshToken,
	});

/** Fills in the log-in form that is open, and sends it. */
export async function logIn(
	page: Page,
	email = "anna@example.com",
	secret = PASSWORD,
): Promise<void> {
	await page.bringToFront();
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
