/*
 * Draws the form for a new account from the state that login holds. Its fields, toggles and link
 * pass their changes back to login, and nothing is kept here between two draws. The button's click
 * and the form's submit event end in the same call of login.register().
 */
import "../../../kvw/source/atoms/link/link";
import "../../../kvw/source/atoms/toggle-collection/toggle-collection";
import { $ } from "../../../kvw/source/lib/template";
import field from "./field";
import type { Login } from "./login.component";

export default (login: Login) => {
	const { acceptTerms, acceptTerritory, submitting, t, user } = login;
	// The empty strings serve the button's text alone; register() gets the user as it is, without
	// them.
	const { email = "", username = "" } = user;
	const isAccepted = acceptTerms && acceptTerritory;
	// Both consents are needed: terms accepted and territory not gives isAccepted false and
	// disabled true. The hidden submit button shares this value, and a browser sends no form by
	// Enter while its default button is disabled.
	const disabled = !isAccepted || submitting;
	const submit = () => login.register(user);
	return $(
		"form",
		{
			key: "register_account",
			novalidate: true,
			"(submit)": (event) => {
				// Without this the browser would send the form itself and load a page.
				event.preventDefault();
				submit();
			},
		},
		[
			field(login, "email", {
				type: "email",
				autocomplete: "username",
				autofocus: true,
			}),
			field(login, "username", { type: "text", autocomplete: "nickname" }),
			field(login, "password", {
				type: "password",
				autocomplete: "new-password",
				note: t("password_rules"),
			}),
			field(login, "confirmPassword", {
				type: "password",
				autocomplete: "new-password",
			}),
			$("kv-toggle-collection", {}, [
				$("div", { class: "login-terms" }, [
					$(
						"kv-toggle",
						{
							checked: acceptTerms,
							preventToggle: true,
							"(toggle)": () => login.toggleAcceptTerms(),
						},
						[t("terms_of_use")],
					),
					// Beside the toggle: whoever reads them has not accepted them.
					$(
						"kv-link",
						{
							href: login.link("terms"),
							target: "_blank",
							"(click)": (event) => login.showTerms(event),
						},
						[t("terms")],
					),
				]),
				$(
					"kv-toggle",
					{
						checked: acceptTerritory,
						preventToggle: true,
						"(toggle)": () => login.toggleAcceptTerritory(),
					},
					[t("territory")],
				),
			]),
			$(
				"kv-button",
				{
					class: "login-submit",
					label: "create-free-account",
					accent: isAccepted,
					loading: submitting,
					disabled,
					"(click)": submit,
				},
				[t("submit_register", { email, username })],
			),
			// Enter sends the form as the button does.
			$("button", { type: "submit", hidden: true, disabled }),
		],
	);
};
