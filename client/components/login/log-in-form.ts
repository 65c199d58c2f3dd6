/*
 * Draws the log-in form and writes what is typed straight into the `Login` component, which holds
 * all state and sends the request. The button, the form's own submit event and Enter in the last
 * needed field all end in `submit`, and `Login` drops a second request while one runs. The
 * one-time password takes part only while its switch is on. Refusals come back as a key in
 * `error`, which colours the fields and picks the message.
 */
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/link/link";
import "../../../kvw/source/atoms/switch/switch";
import { isHandedIn } from "../../../kvw/source/lib/keyboard";
import { $ } from "../../../kvw/source/lib/template";
import type { Login } from "./login.component";

/** Only a new password opens these accounts again. */
const NEEDS_PASSWORD = /locked|login_5/;

export default (login: Login) => {
	const { email = "", error, hint, message, otp, otpCode, password, t } = login;
	// An error marks both fields, even filled ones. Without one, "anna" gives "success", and an
	// empty value stays "" and unmarked.
	const uiStyle = (value: string) => (error ? "danger" : value && "success");
	// Reads the component, not the values taken above, which are as old as the last drawing. A
	// code left over from before the switch was turned off is not sent.
	const submit = () =>
		login.login(login.email, login.password, login.otp ? login.otpCode : "");
	// With the switch on, Enter in the password field sends nothing, because `hasSubmitted` then
	// waits for the field "otp".
	const submitOnEnter = (event: KeyboardEvent) => {
		if (login.hasSubmitted(event)) submit();
	};
	const recovery = (text: string) =>
		$(
			"kv-link",
			{ href: login.link("forgot-password"), "data-modal-action": "close" },
			[text],
		);
	return $(
		"form",
		{
			key: "login",
			novalidate: true,
			"(animationstart)": (event) => {
				// Animation events bubble, so those of other elements inside the form arrive here
				// too.
				if (event.animationName !== "login-filled") return;
				// An animation while no password is known means that the browser filled the field
				// without reporting a value. `isFilled` then enables the button although `email`
				// and `password` are still empty.
				login.isFilled = !login.password;
				login.render();
			},
			"(submit)": (event) => {
				// Without this the browser would send the form itself and load a new page.
				event.preventDefault();
				submit();
			},
		},
		[
			$("p", { class: "login-hint" }, [hint && t(hint, {}, hint)]),
			$("label", {}, [
				$("span", {}, [t("loginEmailHint")]),
				$("kv-form-control", {
					type: "email",
					name: "email",
					placeholder: t("loginEmailHint"),
					autocomplete: "username",
					autofocus: true,
					"aria-describedby": "login-error",
					uiStyle: uiStyle(email),
					"[value]": email,
					"(valueChanged)": (event) => {
						login.email = event.value;
					},
					// Browsers fill in both fields and leave the visitor in this one.
					"(keydown)": (event) => {
						if (isHandedIn(event) && !login.otp) submit();
					},
				}),
			]),
			$("label", {}, [
				$("span", {}, [t("loginPassHint")]),
				$("kv-form-control", {
					type: "password",
					name: "password",
					placeholder: t("loginPassHint"),
					autocomplete: "current-password",
					"aria-describedby": "login-error",
					uiStyle: uiStyle(password),
					"[value]": password,
					"(valueChanged)": (event) => {
						login.password = event.value;
						// The value is known from here on, so the button depends on the two fields
						// again.
						login.isFilled = false;
					},
					"(keyup)": (event) => {
						login.error = "";
						submitOnEnter(event);
					},
				}),
			]),
			$("div", { class: "login-otp" }, [
				$("kv-switch", {
					value: otp ?? 0,
					"aria-label": t("two_factor"),
					"(valueChanged)": (event) => {
						login.otp = event.value;
					},
				}),
				$(
					"span",
					{
						"(click)": () => {
							login.otp = otp ? 0 : 1;
						},
					},
					[t("two_factor")],
				),
				$("kv-form-control", {
					class: { "login-unused": !otp },
					type: "text",
					name: "otp",
					placeholder: t("one_time_password"),
					"aria-label": t("one_time_password"),
					autocomplete: "one-time-code",
					"aria-describedby": "login-error",
					"[value]": otpCode,
					"(valueChanged)": (event) => {
						login.otpCode = event.value;
					},
					"(keyup)": submitOnEnter,
				}),
			]),
			$("p", { id: "login-error", class: "login-error", role: "alert" }, [
				NEEDS_PASSWORD.test(error) ? recovery(message) : message,
			]),
			$("div", { class: "login-actions" }, [
				$(
					"kv-button",
					{
						accent: true,
						loading: login.submitting,
						disabled: !(email && password) && !login.isFilled,
						"(click)": submit,
					},
					[t("login")],
				),
				recovery(t("forgot_password")),
			]),
		],
	);
};
