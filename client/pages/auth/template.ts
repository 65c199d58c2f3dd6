/*
 * Shows a visitor either the log-in and registration form or, once an address awaits confirmation,
 * its status. The visible heading is left to those components; the page's own is hidden.
 */
import "../../components/confirmation-status/confirmation-status.component";
import "../../components/login/login.component";
import { $ } from "../../../kvw/source/lib/template";
import { current } from "../../services/auth.service";
import { isAddress } from "../../services/confirmation.service";
import { heading } from "../../services/heading";
import type { AuthPage } from "./auth.page";
import css from "./style.css?inline";

function content({ confirmationStatus, email, state, tab }: AuthPage) {
	// Whoever is signed in goes on to another page.
	if (current()) return null;
	// The tab alone isn't enough: "register" without a valid address falls through to the form,
	// with the state "register_account".
	if (tab === "register" && isAddress(email))
		return $("kv-confirmation-status", {
			email,
			status: confirmationStatus,
			image: true,
		});
	return $("kv-login", { state });
}

export default (page: AuthPage) => [
	$("style", {}, [css]),
	heading(
		page,
		page.t(`@header.routes.${page.state === "login" ? "login" : "register"}`),
		{ isHidden: true },
	),
	$("div", { class: "auth-box" }, [content(page)]),
];
