import http from "../../kvw/source/services/http";
import {
	payload,
	storedTokens,
} from "../../kvw/source/services/network/login-token";
import { isPhone } from "../../kvw/source/services/page/phone-shell";
import { setUsername } from "./account-requests";
import { current, enter } from "./auth.service";
import { type Network, nativeSignIn } from "./native-sign-in";
import { social } from "./social-window";

/**
 * What a sign-in at a social network ends with: the login token of a user who has an account, or
 * the confirmation token of a new account that still needs a user name.
 */
export interface Outcome {
	token?: unknown;
	confirmationToken?: unknown;
}

/** Tells each open dialog that a newcomer has to choose a user name. */
const dialogs = new Set<() => unknown>();
let newcomer: string | undefined;

/** Ends a sign-in that this tab has begun. */
export async function finish({
	token,
	confirmationToken,
}: Outcome): Promise<void> {
	// Somebody may have signed in since then, here or in another tab.
	const user = current() ?? payload(storedTokens().token);
	if (typeof token === "string") {
		const { id } = payload(token) ?? {};
		// The dialog stays open: what waits for it would begin, and be cut off by the reload.
		if (id && (!user || user.id === id)) enter(token);
	} else if (typeof confirmationToken === "string" && !user) {
		newcomer = confirmationToken;
		for (const greet of dialogs) greet();
		if (dialogs.size) return;
		// The visitor has closed the dialog while the network's window was open.
		const { default: login } = await import("./login.service");
		await login({ state: "set-username" }).catch(() => {});
	}
}

/** Lets an open dialog hear of newcomers; the result ends that. */
export function onNewcomer(greet: () => unknown): () => void {
	dialogs.add(greet);
	return () => dialogs.delete(greet);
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

/** Gives the newcomer's account its user name, and signs in. */
export async function chooseUsername(username: string): Promise<void> {
	const confirmationToken = newcomer ?? "";
	const { token } = await setUsername({ confirmationToken, username });
	enter(token);
}
