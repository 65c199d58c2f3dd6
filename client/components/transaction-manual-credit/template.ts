/*
 * Draws the form for a manual credit: the user's name, two fields, the payment notice and the
 * button. Typing goes into form.credit through form.set. Both the button and the key press that
 * hands in a field call form.submit, which returns at once while a credit is being sent.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import { isHandedIn } from "../../../kvw/source/lib/keyboard";
import { $, type VNode } from "../../../kvw/source/lib/template";
import { dialogCross } from "../../../kvw/source/services/overlays/dialog-cross";
import { notice } from "../../../kvw/source/services/payments/pay";
import css from "./style.css?inline";
import type { TransactionManualCredit } from "./transaction-manual-credit.component";

/**
 * The name is both the control's and the credit's key, so typing 25 as the amount calls set({
 * amount: "25" }): the value is stored as text.
 */
const field = (
	form: TransactionManualCredit,
	name: "amount" | "comment",
	type: "number" | "text",
	label: string,
): VNode =>
	$("label", { class: "field" }, [
		$("span", { class: "soft" }, [label]),
		$("kv-form-control", {
			name,
			type,
			"[value]": form.credit[name],
			"(valueChanged)": ({ value }) => form.set({ [name]: String(value) }),
			"(keydown)": (event) => isHandedIn(event) && form.submit(),
		}),
	]);

export default (form: TransactionManualCredit) => {
	// One flag both blocks the button and shows it as busy.
	const isSending = Boolean(form.credit.$isSubmitting);
	return [
		$("style", {}, [css]),
		$("header", { class: "dialog-head" }, [
			$("h2", { class: "title" }, ["New manual credit"]),
			dialogCross(form.t),
		]),
		$("div", { class: "content" }, [
			$("p", { "data-private": "" }, [
				`${form.t("username")}: `,
				$("b", {}, [$("bdi", {}, [form.username])]),
			]),
			field(form, "amount", "number", `Amount (${form.kvwConfig.currency})`),
			field(form, "comment", "text", "Comment"),
			notice(form),
			$(
				"kv-button",
				{
					accent: true,
					disabled: isSending,
					loading: isSending,
					// The second half of a double click doesn't answer what the first has led to.
					"(click)": ({ detail }) => detail < 2 && form.submit(),
				},
				["Create"],
			),
		]),
	];
};
