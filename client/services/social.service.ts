import crossTab from "../../kvw/source/services/cross-tab";
import http from "../../kvw/source/services/http";
import { adopt, payload } from "../../kvw/source/services/login-token";
import { isPhone } from "../../kvw/source/services/phone-shell";
import { localStore } from "../../kvw/source/services/storage";
import * as auth from "./auth.service";
import { type Network, nativeSignIn } from "./native-sign-in";

/**
 * What a sign-in at a social network ends with: the login token of a user who has an account, or
 * the confirmation token of a new account that still needs a user name.
 */
interface Outcome {
	token?: unknown;
	confirmationToken?: unknown;
}

/** So long after its start a sign-in may end in a tab whose dialog is gone. */
const PATIENCE = 15 * 60_000;

/** Tells each open dialog that a newcomer has to choose a user name. */
const dialogs = new Set<() => unknown>();
let startedAt = Number.NEGATIVE_INFINITY;
let newcomer: string | undefined;

/** Who is signed in, here or since then in another tab. */
const signedIn = () =>
	auth.current() ?? payload(localStore.getItem("kvToken") ?? "");

/**
 * Signs in with a token that came without a log-in of ours. The dialog stays open meanwhile: what
 * waits for it would begin, and be cut off by the reload.
 */
function enter(token: string): void {
	adopt({ token });
	crossTab("login", Math.random());
	location.reload();
}

async function finish({ token, confirmationToken }: Outcome): Promise<void> {
	const user = signedIn();
	if (typeof token === "string") {
		const { id } = payload(token) ?? {};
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

// Anybody can lead a visitor to an address that carries a token: it counts only where one is expected.
crossTab("social:callback", (outcome: Outcome) => {
	const isStarted = Date.now() - startedAt < PATIENCE;
	startedAt = Number.NEGATIVE_INFINITY;
	if (isStarted || dialogs.size) return finish(outcome);
	return undefined;
});

/** Lets an open dialog hear of newcomers; the result ends that. */
export function onNewcomer(greet: () => unknown): () => void {
	dialogs.add(greet);
	return () => dialogs.delete(greet);
}

/** Signs in at a social network: with the phone's own means, or in a window of the auth server. */
export async function signInAt(network: Network): Promise<void> {
	if (!isPhone()) {
		startedAt = Date.now();
		auth.social({ network });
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
	const { token } = await auth.setUsername({ confirmationToken, username });
	enter(token);
}
