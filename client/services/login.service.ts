import type { LoginPayload } from "../../kvw/source/services/login-token";
import "../../kvw/source/atoms/loader/loader";
import { modal } from "../../kvw/source/services/modal";
import { notifyFailure } from "../../kvw/source/services/notify";
import { current } from "./auth.service";
import { blurBehind } from "./blur";

export interface LoginOptions {
	/** The dialog's first step. */
	state?: "login" | "register_account" | "set-username";
	/** Why a log-in is needed: a translated line above the form. */
	hint?: string;
	email?: string;
	password?: string;
	/** The dialog shows its own close control. */
	header?: boolean;
}

/**
 * Asks the visitor to sign in or register, in a dialog above the page. Gives the user who is signed
 * in when it closes, or fails with "closed".
 */
export default function login({
	state = "login",
	hint = "",
	email = "",
	password = "",
	header = true,
}: LoginOptions = {}): Promise<LoginPayload> {
	// Properties alone: a password must not stand in an attribute.
	const form = Object.assign(document.createElement("kv-login"), {
		state,
		hint,
		email,
		password,
		header,
	});
	// It stands there until the form is drawn.
	form.append(document.createElement("kv-loader"));
	const dialog = blurBehind(
		modal(form, { class: "login-modal", keepOpen: true }),
	);
	// Few visits need the form, so it comes with the first dialog.
	import("../components/login/login.component").catch((error) => {
		dialog.close();
		notifyFailure(error);
	});
	return new Promise((resolve, reject) => {
		dialog.addEventListener(
			"closing:modal",
			() => {
				const user = current();
				if (user) resolve(user);
				else reject(new Error("closed"));
			},
			{ once: true },
		);
	});
}
