import http from "../../kvw/source/services/http";
import {
	payload,
	storedTokens,
} from "../../kvw/source/services/network/login-token";
import { isPhone } from "../../kvw/source/services/page/phone-shell";
import { current, enter } from "./auth.service";
import { type Network, nativeSignIn } from "./native-sign-in";
import { nameAccount } from "./registration";
import { social } from "./social-window";

/**
 * What a sign-in at a social network ends with: the login token of a user who has an account, or
 * the confirmation token of a new account that still needs a user name.
 */
export interface Outcome {
	token?: unknown;
	confirmationToken?: unknown;
	/** Of the new account. */
	email?: unknown;
}

/** An open log-in dialog. */
interface Dialog {
	/** A newcomer has to choose a user name. */
	greet: () => unknown;
	/** The page goes on with its user. */
	close: () => unknown;
}

const dialogs = new Set<Dialog>();
let newcomer = { confirmationToken: "", email: "" };

/** Ends a sign-in that this tab has begun. */
export async function finish({
	token,
	confirmationToken,
	email,
}: Outcome): Promise<void> {
	// Somebody may have signed in since then, here or in another tab.
	const user = current() ?? payload(storedTokens().token);
	if (typeof token === "string") {
		const { id } = payload(token) ?? {};
		const isBack = id && (!user || user.id === id) && enter(token);
		// Before a reload it stays open: what waits for it would begin, and be cut off.
		if (isBack) for (const { close } of dialogs) close();
	} else if (typeof confirmationToken === "string" && !user) {
		newcomer = { confirmationToken, email: String(email ?? "") };
		for (const { greet } of dialogs) greet();
		if (dialogs.size) return;
		// The visitor has closed the dialog while the network's window was open.
		const { default: login } = await import("./login.service");
		await login({ state: "set-username" }).catch(() => {});
	}
}

/** Lets an open dialog hear what a social sign-in has come to; the result ends that. */
export function awaitOutcome(dialog: Dialog): () => void {
	dialogs.add(dialog);
	return () => dialogs.delete(dialog);
}

/** Signs in at a social network: with the phone's own means, or in a window of the auth server. */
export async function signInAt(network: Network): Promise<void> {
	if (!isPhone()) {
		social({ network });
		return;
	}
	const identity = await nativeSignIn(network);
	if (!identity) return;
	const { user, token } = await http.post<{ user?: Outcome } & Outcome>(
		`/auth/device/${network}`,
		identity,
	);
	if (user) await finish(user.confirmationToken ? user : { token });
}

/**
 * Gives the newcomer's account its user name, and signs in. Tells whether that was possible: when the
 * answer was lost, the account is there, and the network has to sign in once more.
 */
export async function chooseUsername(username: string): Promise<boolean> {
	const { confirmationToken, email } = newcomer;
	const token = await nameAccount(confirmationToken, { email, username });
	if (token) enter(token);
	return Boolean(token);
}
