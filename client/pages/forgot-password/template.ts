/*
 * Draws either the form that asks for a password mail or the notice that it was sent, as
 * `handler.sent` on the page says. Typing writes to the page's `user`, and `sendToken` checks it,
 * sends it and draws again. A refused input comes back as a text key in `handler.error`.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/link/link";
import { $ } from "../../../kvw/source/lib/template";
import { heading } from "../../services/heading";
import type { ForgotPasswordPage } from "./forgot-password.page";
import css from "./style.css?inline";

/**
 * Both the form's submit and the button's click call `sendToken`. Its check of `submitDisabled`
 * keeps a second call from sending another mail while the first is on the way.
 */
function form(page: ForgotPasswordPage) {
	const { handler, submitDisabled, t, user } = page;
	return $(
		"form",
		{
			novalidate: true,
			"(submit)": (event) => {
				// Otherwise the browser would submit the form itself and load the document anew.
				event.preventDefault();
				page.sendToken();
			},
		},
		[
			$("p", {}, [t("forgot_email")]),
			$("label", {}, [
				$("span", {}, [t("your_email")]),
				$("kv-form-control", {
					type: "email",
					name: "mail",
					placeholder: t("@login.loginEmailHint"),
					autocomplete: "email",
					autofocus: true,
					error: Boolean(handler.error),
					"aria-describedby": "error",
					"[value]": user.email ?? "",
					"(valueChanged)": (event) => {
						// This is the object the page held at the last drawing, so that
						// `sendToken` finds the text there.
						user.email = event.value;
					},
				}),
			]),
			$("p", { id: "error", class: "error", role: "alert" }, [
				handler.error && t(handler.error),
			]),
			$(
				"kv-button",
				{
					primary: true,
					disabled: submitDisabled,
					loading: submitDisabled,
					"(click)": () => page.sendToken(),
				},
				[t("send_mail")],
			),
		],
	);
}

/**
 * The button links to the page that already shows. Its `changed` then clears `handler.sent`, and
 * the form comes back.
 */
const sent = ({ assetPath, link, t }: ForgotPasswordPage) => [
	$("img", { src: assetPath("lumora/send.svg"), alt: "e_mail" }),
	$("ol", {}, [
		$("li", { class: "active" }, [
			$("kv-icon", { name: "ui--tick" }),
			t("success_mail"),
		]),
		$("li", {}, [t("click_resend")]),
	]),
	$("kv-button", { bordered: true, href: link("forgot-password") }, [
		t("resend"),
	]),
];

export default (page: ForgotPasswordPage) => {
	const { handler, t } = page;
	return [
		$("style", {}, [css]),
		$("aside", {}, [$("p", {}, [t("intro")])]),
		$("section", {}, [
			$("div", { class: "content" }, [
				$(
					"kv-link",
					{
						class: "back",
						href: page.link("login"),
						"data-modal-action": "close",
					},
					[$("kv-icon", { name: "ui--left" }), t("back")],
				),
				heading(page, t("forgot_password")),
				handler.sent ? sent(page) : form(page),
			]),
		]),
	];
};
