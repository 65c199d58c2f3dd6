/*
 * Draws the form that asks for a username; its submit event and its button's click both call
 * login.setUsername().
 */
import { $ } from "../../../kvw/source/lib/template";
import field from "./field";
import type { Login } from "./login.component";

export default (login: Login) =>
	$(
		"form",
		{
			key: "set-username",
			novalidate: true,
			"(submit)": (event) => {
				// Keeps the browser from sending the form itself, which would load a page.
				event.preventDefault();
				login.setUsername();
			},
		},
		[
			$("kv-icon", { class: "login-person", name: "ui--user" }),
			$("h2", {}, [login.t("set_username")]),
			field(login, "username", {
				type: "text",
				autocomplete: "nickname",
				autofocus: true,
			}),
			$(
				"kv-button",
				{
					class: "login-submit",
					success: true,
					loading: login.submitting,
					"(click)": () => login.setUsername(),
				},
				[login.t("set_username")],
			),
		],
	);
