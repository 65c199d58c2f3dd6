/*
 * Draws the outcome of an email confirmation as a card: a loader while the page has no status,
 * afterwards a picture above a text, both chosen by that status. `message` picks the content and
 * passes the page on to the function that builds it. Nothing is stored here: the buttons act
 * through the page, the emitter or `config`, and a new status shows at the page's next drawing.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/loader/loader";
import { $, type Child } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import picture from "../../components/confirmation-status/picture";
import { isAddress } from "../../services/confirmation.service";
import { entitle, heading } from "../../services/heading";
import { refusalText } from "../../services/refusal";
import type { ConfirmEmailVerify } from "./confirm-email-verify.page";
import css from "./style.css?inline";

const line = (text: string) => $("p", {}, [text]);
const boldLine = (text: string) => $("p", {}, [$("b", {}, [text])]);

/**
 * With `hidePayment` set, the first entry of the actions is `false` instead of a button, which
 * leaves only the way to the tournaments.
 */
function confirmed(page: ConfirmEmailVerify) {
	const { hidePayment, t, user } = page;
	return [
		heading(page, t("confirmed.title")),
		boldLine(t("confirmed.line1", { username: user.username })),
		line(t("confirmed.line2")),
		boldLine(t("confirmed.line3")),
		$("div", { class: "actions" }, [
			!hidePayment &&
				$(
					"kv-button",
					{
						accent: true,
						"(click)": () => emitter.emit("financial:deposit"),
					},
					[t("confirmed.deposit")],
				),
			$(
				"kv-button",
				{
					white: true,
					bordered: true,
					"(click)": () => config.navigate("/tournaments"),
				},
				[t("confirmed.tournaments")],
			),
		]),
	];
}

/**
 * The address of the user comes first and the one of the page stands in for it. Without
 * `confirmedAt` the line with the date is left out, as there would be nothing to format.
 */
function alreadyConfirmed(page: ConfirmEmailVerify) {
	const { dates, t, user } = page;
	return [
		heading(page, t("already_confirmed.title")),
		line(t("already_confirmed.line1", { email: user.email ?? page.email })),
		user.confirmedAt &&
			$("p", {}, [
				t("already_confirmed.line2"),
				" ",
				$("span", { class: "accent" }, [
					dates(user.confirmedAt).format("LT L"),
				]),
			]),
		boldLine(t("already_confirmed.line3")),
		line(t("already_confirmed.line4")),
		$("div", { class: "actions" }, [
			$("kv-button", { accent: true, "(click)": () => page.logIn() }, [
				t("already_confirmed.login"),
			]),
		]),
	];
}

/**
 * The last return takes every status without a branch above it and shows it as a refusal with a
 * button to try again. A new outcome that isn't a refusal therefore needs its own branch before
 * that.
 */
function message(page: ConfirmEmailVerify): Child[] {
	const { email, status, t } = page;
	if (status === "confirmed") return confirmed(page);
	if (status === "already_confirmed") return alreadyConfirmed(page);
	if (status === "invalid") {
		// The text holds the link to there.
		entitle(page, t("@header.routes.login"));
		// The text is markup, so the `h1` is built by hand with `innerHTML`, while the other
		// branches give plain text to `heading`.
		const text = { "[innerHTML]": t.html("invalid_link.title") };
		return [$("h1", { class: "title" }, [text])];
	}
	if (status === "not_found") {
		const key = isAddress(email) ? "email_not_found.title" : "not_found.title";
		return [heading(page, t(key, { email }))];
	}
	return [
		heading(page, refusalText(t, status)),
		$("div", { class: "actions" }, [
			$("kv-button", { bordered: true, "(click)": () => page.confirm() }, [
				t("@failure.again"),
			]),
		]),
	];
}

/**
 * Only "confirmed" has a picture of its own: "invalid", "not_found" and refusals share the one of
 * "already_confirmed".
 */
export default (page: ConfirmEmailVerify) => [
	$("style", {}, [css]),
	$("div", { class: "card" }, [
		page.status
			? [
					picture(
						page.status === "confirmed"
							? "email_confirmed"
							: "already_confirmed",
					),
					$("div", { class: "text" }, message(page)),
				]
			: $("kv-loader"),
	]),
];
