/*
 * Draws the amount step from the wizard's current state: preset sums, a free amount, a bonus code
 * and the button that goes on. Nothing is kept here. Clicks and typing write to `wizard.amount` or
 * go to `bonus.type()`, and the next drawing reads them back, so the presets and the field agree
 * on one sum. Whether the payer may go on is decided by the wizard, in `canContinue` and
 * `afterAmountStep()`.
 */
import type { FormControl } from "../../atoms/form-control/form-control";
import { $, type Child, type VNode } from "../../lib/template";
import { exact, payable } from "../../models/rounding";
import { config } from "../../services/config";
import { logoOf } from "../../services/payments/provider";
import { buttons, header, range, support } from "../../services/payments/steps";
import { withCurrency } from "../../services/texts/money";
import type { Deposit } from "./deposit";

const PRESETS = [20, 50, 100, 250, 500, 1000];

const presets = (wizard: Deposit): VNode =>
	$("div", { class: "field" }, [
		$("h3", { class: "section-title", id: "presets" }, [wizard.t("selectSum")]),
		$(
			"div",
			{ class: "presets", role: "radiogroup", "aria-labelledby": "presets" },
			PRESETS.map((preset) =>
				$(
					"kv-chip",
					{
						class: { active: preset === wizard.amount },
						type: "radio",
						value: preset,
						checked: preset === wizard.amount,
						"(click)": () => {
							wizard.amount = preset;
						},
					},
					[withCurrency(wizard.t, preset)],
				),
			),
		),
	]);

/**
 * The bounds keep their cents while the hint drops them: a least amount of 10.5 reads as 10 in the
 * hint, but `range` and the control get 10.5.
 */
function amountField(wizard: Deposit, min: number, max: number): VNode {
	const { amount = 0, t } = wizard;
	const { currency } = config;
	return $("div", { class: "field" }, [
		$("label", { class: "field" }, [
			$("span", { class: "section-title" }, [t("amount")]),
			$("kv-form-control", {
				type: "number",
				placeholder: currency,
				icon: currency,
				min,
				max,
				"aria-describedby": "range",
				"[value]": amount,
				"(valueChanged)": ({ currentTarget, value }) => {
					// Blank text counts as 0, because `Number("")` is 0.
					wizard.amount = payable(Number(value));
					// At once: a third decimal changes nothing that a drawing would see.
					if (wizard.amount !== value)
						(currentTarget as FormControl).value = wizard.amount;
				},
			}),
		]),
		range(wizard, amount, {
			least: min,
			most: max,
			hint: t("helperAmount", { min: Math.trunc(min), max: Math.trunc(max) }),
		}),
	]);
}

/** What a code brings, or that the wallet knows none of this name. */
function bonusInfo({ amount = 0, bonus, t }: Deposit): Child {
	const { code, hasFailed, isChecking, name } = bonus;
	if (!code) {
		if (!name.trim()) return undefined;
		return $("p", { class: isChecking ? "soft" : "unknown" }, [
			t(hasFailed ? "bonusInfo.failed" : "bonusInfo.notFound"),
		]);
	}
	const share = (amount * code.percentageDeposit) / 100;
	// Without a limit, or with one of 0, the share stands in for it and `Math.min` changes
	// nothing. For 50 at 15 percent the share is 7.5; a limit of 5 cuts it to 5.
	const gain = {
		bonusAmount: exact(Math.min(share, code.depositLimit || share)),
		bonusPercent: code.percentageDeposit,
		bonusLimit: code.depositLimit,
		currency: config.currency,
	};
	return [
		$("h3", { class: "section-title" }, [t("bonusInfo.title")]),
		$("p", {}, [
			t(code.depositLimit ? "bonusInfo.gain" : "bonusInfo.gainNoLimit", gain),
		]),
		$("p", {}, [
			t("bonusInfo.release", { payoutPercent: code.percentagePayback }),
		]),
	];
}

/**
 * The status element is drawn even when it has nothing to say: a screen reader announces changes
 * inside a live region that is already there, and the field refers to it by id.
 */
const bonusField = (wizard: Deposit): VNode => {
	const { bonus, t } = wizard;
	return $("div", { class: "field" }, [
		$("label", { class: "field" }, [
			$("span", { class: "section-title" }, [t("bonus.code")]),
			$("kv-form-control", {
				id: "bonusCode",
				placeholder: t("bonus.code"),
				autocomplete: "off",
				"aria-describedby": "bonus",
				"[value]": bonus.name,
				"(valueChanged)": ({ value }) => bonus.type(String(value)),
			}),
		]),
		$(
			"div",
			{ id: "bonus", class: ["bonus", { shown: bonus.name }], role: "status" },
			[bonusInfo(wizard)],
		),
	]);
};

export function amountStep(wizard: Deposit): Child {
	const { $isSubmitting, activeMethod, amount, bonus, canContinue, t } = wizard;
	if (!activeMethod) return undefined;
	// The bounds can arrive as text, such as "10.5", so they are made numbers before they reach
	// the field.
	const { depositMaxAmount, depositMinAmount, name } = activeMethod;
	return [
		header(wizard, t("how_much"), {
			hasBack: true,
			logo: logoOf(activeMethod),
		}),
		$("div", { class: "content" }, [
			presets(wizard),
			amountField(wizard, Number(depositMinAmount), Number(depositMaxAmount)),
			bonusField(wizard),
		]),
		buttons(
			wizard,
			$(
				"kv-button",
				{
					accent: true,
					disabled: !canContinue,
					loading: $isSubmitting || bonus.isChecking,
					"ga-category": "deposit",
					"ga-action": "amount",
					"ga-label": name,
					"ga-value": amount,
					"(click)": () => wizard.afterAmountStep(),
				},
				[t("continue")],
			),
		),
		support(wizard),
	];
}
