/*
 * Draws what to do about an address that awaits confirmation: a message chosen by status, then
 * help for a mail that didn't arrive, with the button that sends it again. Names and times come
 * from the account once it has loaded; before that the element's attributes have to do.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import type { ConfirmationStatus } from "./confirmation-status.component";
import picture from "./picture";
import css from "./style.css?inline";

const heading = (text: string) => $("h2", { class: "title" }, [text]);

/**
 * Returns a list of nodes for the caller to spread. After not_found and pending, what remains is
 * the registered text, which therefore also serves a missing or unknown status.
 */
function message({ dates, email, status, t, user }: ConfirmationStatus) {
	// Until the account is there, and if it doesn't come, its address stands for its name.
	const username = user.username ?? email;
	if (status === "not_found") return [heading(t("not_found.title"))];
	// The line with the time needs createdAt and is left out until the account is there; the
	// others manage with the email attribute.
	if (status === "pending")
		return [
			heading(t("pending.title", { username })),
			$("p", {}, [t("pending.line0", { email })]),
			user.createdAt &&
				$("p", {}, [
					t("pending.line1", { time: dates(user.createdAt).format("LT L") }),
				]),
			$("p", {}, [t("pending.line2")]),
			$("p", {}, [$("b", {}, [t("pending.line3")])]),
			$("p", {}, [t("pending.line4")]),
		];
	// The account's own address comes first; the attribute stands in until it has loaded.
	const address = user.email ?? email;
	return [
		heading(t("registered.title", { username })),
		$("p", {}, [
			t("registered.line1", { email: address }),
			" ",
			$("b", { class: "accent" }, [address]),
		]),
		$("p", {}, [t("registered.line2")]),
	];
}

/**
 * With image set, pending gets one picture and every other status, not_found included, gets the
 * other.
 */
export default (element: ConfirmationStatus) => {
	const { image, isSending, status, t } = element;
	return [
		$("style", {}, [css]),
		image &&
			picture(status === "pending" ? "already_confirmed" : "newest_member"),
		$("div", { class: "text" }, [
			...message(element),
			$("h3", {}, [t("not_received.title")]),
			$("p", {}, [t("not_received.line1")]),
			$(
				"kv-button",
				{
					transparent: true,
					loading: isSending,
					"(click)": () => element.sendConfirmationEmail(),
				},
				[$("kv-icon", { name: "ui--reload" }), t("not_received.resend")],
			),
			$("h3", {}, [t("no_email.title")]),
			$("p", {}, [t("no_email.line1")]),
		]),
	];
};
