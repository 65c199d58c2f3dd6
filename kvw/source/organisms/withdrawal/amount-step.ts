/*
 * Draws the step of a withdrawal in which the user enters the amount, or nothing while no method
 * is chosen. The amount lives in the wizard's payment: typing writes it there and draws again, so
 * that the range follows, and leaving the field rounds it. The button then hands over to the
 * wizard's afterAmountStep.
 */
import type { FormControl } from "../../atoms/form-control/form-control";
import { $, type Child } from "../../lib/template";
import { config } from "../../services/config";
import { logoOf } from "../../services/payments/provider";
import { buttons, header, range, support } from "../../services/payments/steps";
import { withCurrency } from "../../services/texts/money";
import type { Withdrawal } from "./withdrawal";

export function amountStep(wizard: Withdrawal): Child {
	const { activeMethod, availableAmount, limitReached, payment, t } = wizard;
	if (!activeMethod) return undefined;
	const {
		name,
		withdrawalMaxAmount: max,
		withdrawalMinAmount: min,
	} = activeMethod;
	// The field ends at the method's own maximum, while the range gets the wizard's likelyMost.
	// The field's description names "reached", which exists only while the daily limit is reached.
	return [
		header(wizard, t("question"), {
			hasBack: true,
			logo: logoOf(activeMethod),
		}),
		$("div", { class: "content" }, [
			$("p", { class: "available" }, [
				t("availableAmount"),
				$("span", { class: "amount" }, [withCurrency(t, availableAmount)]),
			]),
			$("label", { class: "field" }, [
				$("span", { class: "section-title" }, [t("amount")]),
				$("kv-form-control", {
					type: "number",
					step: 1,
					// Steps count from here.
					min: wizard.bounds.least,
					max: Number(max),
					icon: config.currency,
					"aria-describedby": "reached range",
					"[value]": payment.amount,
					"(valueChanged)": ({ value }) => {
						// An emptied field counts as 0, because Number("") is 0.
						payment.amount = Number(value);
						wizard.render();
					},
					"(blur)": ({ currentTarget }) => {
						// Waits until the field is left, so a half-typed number isn't changed. It
						// has to come before the next statement, which copies the rounded amount
						// into the field.
						wizard.roundAmount();
						// At once: a drawing may find nothing changed since the one before the last letter.
						(currentTarget as FormControl).value = payment.amount;
					},
				}),
			]),
			limitReached &&
				$("p", { id: "reached", class: "danger" }, [t("dailyLimitReached")]),
			range(wizard, Number(payment.amount), {
				...wizard.bounds,
				most: wizard.likelyMost,
				hint: t("helperAmount", {
					min: wizard.valueFix(min),
					max: wizard.valueFix(max),
				}),
			}),
		]),
		buttons(
			wizard,
			$(
				"kv-button",
				{
					accent: true,
					disabled: wizard.disabledWithdrawal,
					loading: wizard.$isSubmitting,
					"ga-category": "withdraw",
					"ga-action": "amount",
					"ga-label": name,
					"ga-value": payment.amount,
					"(click)": () => wizard.afterAmountStep(),
				},
				[t("continue")],
			),
		),
		support(wizard),
	];
}
