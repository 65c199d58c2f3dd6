import { withModule } from "../../kvw/source/atoms/module-loader/module-loader";
import type { LoginPayload } from "../../kvw/source/services/network/login-token";
import { type Dialog, modal } from "../../kvw/source/services/overlays/modal";
import { notifyFailure } from "../../kvw/source/services/overlays/notify";
import { awaitOtherTab, current, renewHere } from "./auth.service";
import { blurBehind } from "./blur";
import { hasDeclined } from "./declined";

// Few visits need the form, so it comes with the first dialog.
const load = () => import("../components/login/login.component");

export interface LoginOptions {
	/** The dialog's first step. */
	state?: "login" | "register_account" | "set-username";
	/** Why a log-in is needed: a text above the form, or its key, with which it follows the language. */
	hint?: string;
	email?: string;
	password?: string;
	/** The dialog shows its own close control. */
	header?: boolean;
}

/** The latest log-in. The page may ask for one by itself while people sign in for what they have pressed. */
let latest: { dialog: Dialog; user: Promise<LoginPayload> } | undefined;

/**
 * Asks the visitor to sign in or register, in a dialog above the page, which closes when he does so in
 * another tab. Gives the user who is signed in when it closes, or fails with "closed". One that is open
 * serves all who ask.
 */
export default function login({
	state = "login",
	hint = "",
	email = "",
	password = "",
	header = true,
}: LoginOptions = {}): Promise<LoginPayload> {
	if (latest?.dialog.isConnected && latest.dialog.isOpen) return latest.user;
	// Properties alone: a password must not stand in an attribute.
	const form = Object.assign(document.createElement("kv-login"), {
		state,
		hint,
		email,
		password,
		header,
	});
	const content = withModule(form, load);
	const dialog = blurBehind(
		modal(content, { class: "login-modal", keepOpen: true }),
	);
	const ignoreOtherTabs = awaitOtherTab(() => dialog.close());
	const user = new Promise<LoginPayload>((resolve, reject) => {
		dialog.addEventListener(
			"closing:modal",
			() => {
				ignoreOtherTabs();
				const user = current();
				if (user) resolve(user);
				else reject(new Error("closed"));
			},
			{ once: true },
		);
	});
	latest = { dialog, user };
	return user;
}

/**
 * For what only users can do: whether somebody is signed in, after a log-in if need be. `hint` says why
 * it is needed, where the press doesn't.
 */
export async function ensureUser(hint = ""): Promise<boolean> {
	try {
		// A session may have ended while the device slept, or begun in another tab.
		await renewHere();
	} catch (failure) {
		notifyFailure(failure);
		return false;
	}
	if (current()) return true;
	// He was asked for the same press, and has closed the log-in.
	if (hasDeclined()) return false;
	return login({ hint }).then(
		() => true,
		() => false,
	);
}
