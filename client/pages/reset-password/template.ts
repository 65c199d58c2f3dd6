/*
 * Draws the card for a reset link as the page's handler describes it: a failure with a way to try
 * again, a loader, a refused link, the form, or the success message. The form writes what is typed
 * straight to the page and leaves all checks to the page's methods. Both fields share one error
 * text, to which they point by its id.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/loader/loader";
import { $, type Child } from "../../../kvw/source/lib/template";
import { heading } from "../../services/heading";
import { refusalText } from "../../services/refusal";
import type { ResetPasswordPage } from "./reset-password.page";
import css from "./style.css?inline";

/** In place of the form: how it has ended, and the way on. */
const outcome = (kind: "done" | "failure", ...content: Child[]) =>
	$("div", { class: kind, role: "status" }, [
		$("kv-icon", { name: kind === "done" ? "ui--tick" : "ui--warning" }),
		...content,
	]);

function form(page: ResetPasswordPage) {
	const { canNotSubmit, handler, isSaving, t } = page;
	// There is one error for two fields: a mismatch marks the confirmation, and any other error
	// marks the password.
	const isDifferent = handler.error === "password.no_match";
	return $(
		"form",
		{
			novalidate: true,
			"(submit)": (event) => {
				// Without this the browser would submit the form itself and load a new document.
				event.preventDefault();
				// Harmless beside the button's click, as savePassword ignores a call while another
				// is under way or has succeeded.
				page.savePassword();
			},
		},
		[
			$("p", { class: "soft" }, [t("password_label")]),
			$("label", {}, [
				$("span", {}, [t("password_placeholder")]),
				$("kv-form-control", {
					type: "password",
					name: "password",
					autocomplete: "new-password",
					autofocus: true,
					"aria-describedby": "error",
					error: Boolean(handler.error) && !isDifferent,
					"[value]": page.password,
					"(valueChanged)": (event) => {
						// Just stored here; the rules are checked when the field is left, so
						// nobody is told off halfway through a password.
						page.password = event.value;
					},
					"(blur)": () => page.validatePassword(),
				}),
			]),
			$("label", {}, [
				$("span", {}, [t("confirm_password_placeholder")]),
				$("kv-form-control", {
					type: "password",
					name: "password_confirmation",
					autocomplete: "new-password",
					"aria-describedby": "error",
					error: isDifferent,
					"[value]": page.passwordConfirmation,
					"(valueChanged)": (event) => {
						page.passwordConfirmation = event.value;
						// Has to follow the assignment, as it compares the two stored values.
						page.checkIfValid();
					},
					"(blur)": () => page.validatePasswordConfirmation(),
				}),
			]),
			$("p", { id: "error", class: "error", role: "alert" }, [
				handler.error && refusalText(t, handler.error),
			]),
			$(
				"kv-button",
				{
					primary: true,
					disabled: canNotSubmit,
					loading: isSaving,
					"(click)": () => page.savePassword(),
				},
				[t("save")],
			),
			// Enter sends the form as the button does.
			$("button", { type: "submit", hidden: true, disabled: canNotSubmit }),
		],
	);
}

function content(page: ResetPasswordPage) {
	const { failure, isToken, success } = page.handler;
	const { t } = page;
	// Comes first because isToken is still undefined after a failed request, and the loader below
	// would stay for good.
	if (failure)
		return outcome(
			"failure",
			refusalText(t, failure),
			$("kv-button", { bordered: true, "(click)": () => page.testToken() }, [
				t("@failure.again"),
			]),
		);
	// Undefined means not yet answered, while false means refused, so a plain test for falsy
	// values would mix up the two.
	if (isToken === undefined) return $("kv-loader");
	if (!isToken)
		return outcome(
			"failure",
			$("p", {}, [{ "[innerHTML]": t.html("no-reset-token") }]),
		);
	return success ? outcome("done", t("success_changed")) : form(page);
}

export default (page: ResetPasswordPage) => [
	$("style", {}, [css]),
	$("div", { class: "card" }, [
		heading(page, page.t("set_new_password")),
		content(page),
	]),
];
