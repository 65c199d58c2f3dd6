import crossTab from "../../kvw/source/services/cross-tab";
import http from "../../kvw/source/services/http";
import { segment } from "../../kvw/source/services/network/request";
import rules from "../../shared/validate/user";
import { login, startAfresh } from "./auth.service";

/** What anybody who knows an address may know of its account. */
export interface ConfirmedUser {
	email: string;
	username: string;
	createdAt: string;
	/** Absent until the address is confirmed. */
	confirmedAt?: string | null;
}

interface Credentials {
	email: string;
	password: string;
}

/** The page waits no longer than this for the newcomer's log-in before it loads afresh. */
const PATIENCE = 3000;

/** What the account that was registered in this tab signs in with. */
let newcomer: Credentials | undefined;
let isAwaited = false;

/**
 * Loads the page afresh, signed in, once another tab has confirmed an e-mail address. Who has
 * registered here gets a session of his own; it outlives the one that the confirmation brings.
 */
export function awaitConfirmation(credentials?: Credentials): void {
	newcomer = credentials ?? newcomer;
	if (isAwaited) return;
	isAwaited = true;
	crossTab("emailConfirmed", async () => {
		const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
		if (newcomer)
			await Promise.race([login("local", newcomer), patience]).catch(() => {
				// The confirmation's own session serves as well.
			});
		startAfresh();
	});
}

/** Whether a link names an e-mail address. Anybody can write anything there, and people would read it here. */
export const isAddress = (email = ""): boolean =>
	typeof rules.validateEmail({ email }) === "object";

const resource = (email: string) => `/confirmations/${segment(email)}`;

/** The account of an address; nothing for an address that nobody has registered. */
export const confirmationOf = async (
	email: string,
): Promise<ConfirmedUser | undefined> =>
	(await http.get<{ user?: ConfirmedUser }>(resource(email))).user;

/** Sends the mail with the link once more. */
export const sendConfirmation = (email: string): Promise<unknown> =>
	http.post(resource(email), {});

/** Confirms an address with the token of the mail's link; without a login token it didn't work. */
export const confirm = (
	email: string,
	confirmationToken?: string,
): Promise<{ token?: string }> =>
	http.patch(resource(email), { confirmationToken });
