/*
 * Draws the whole login dialog: the intro, an optional close button, the tabs, one form or status,
 * and the buttons for social sign-in. step() picks the middle part by login.state, while the tabs
 * are marked by login.currentTab. Clicks call methods of login.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/tabs/tabs";
import { $ } from "../../../kvw/source/lib/template";
import "../confirmation-status/confirmation-status.component";
import logInForm from "./log-in-form";
import type { Login } from "./login.component";
import registrationForm from "./registration-form";
import css from "./style.css?inline";
import usernameForm from "./username-form";

/**
 * The log-in form is the fallback: a state that is none of the three named here ends there. Only
 * "email-confirm" passes all three checks and reaches the status.
 */
function step(login: Login) {
	if (login.state === "register_account") return registrationForm(login);
	if (login.state === "set-username") return usernameForm(login);
	if (login.state !== "email-confirm") return logInForm(login);
	const { confirmationStatus: status, email } = login;
	return $("kv-confirmation-status", { status, email });
}

/**
 * The second tab is marked when currentTab is "register", yet it passes "register_account" to
 * setTab(), the name that step() tests for.
 */
export default (login: Login) => {
	const { currentTab, t } = login;
	return [
		$("style", {}, [css]),
		$("header", {}, [$("p", {}, [t("intro")])]),
		$("section", {}, [
			login.header &&
				$(
					"button",
					{
						class: "login-close",
						type: "button",
						"aria-label": t("@modal.close"),
						"data-modal-action": "close",
					},
					[$("kv-icon", { name: "ui--cross" })],
				),
			$("kv-tabs", { bottomBordered: true }, [
				$(
					"kv-tab",
					{
						active: currentTab === "login",
						"(click)": () => login.setTab("login"),
					},
					[t("login")],
				),
				$("span", { class: "login-or" }, [t("or")]),
				$(
					"kv-tab",
					{
						active: currentTab === "register",
						"(click)": () => login.setTab("register_account"),
					},
					[t("register")],
				),
			]),
			step(login),
			$("footer", {}, [
				$("kv-button", { bordered: true, "(click)": () => login.facebook() }, [
					$("kv-icon", { name: "social--fb_icon" }),
					t("facebook"),
				]),
				$("kv-button", { bordered: true, "(click)": () => login.google() }, [
					$("kv-icon", { name: "social--google" }),
					t("google"),
				]),
			]),
		]),
	];
};
