/*
 * Draws the deposit wizard from its current state and keeps none of its own: every view reads the
 * wizard, and its handlers write to it or call its methods. A failure goes before the step;
 * otherwise `step` picks the view from a table. Beside the view stands a hidden form, filled from
 * the wizard's `form`, which takes the payer's fields to the provider.
 */
import { retry } from "../../services/loading/load-failure";
import "../../atoms/button/button";
import "../../atoms/chip/chip";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import { $, type Child, type VNode } from "../../lib/template";
import "../../molecules/payment-provider/payment-provider";
import { buttons, goOn, header, result } from "../../services/payments/steps";
import { withCurrency } from "../../services/texts/money";
import { amountStep } from "./amount-step";
import type { Deposit } from "./deposit";
import css from "./style.css?inline";

const errorView = (wizard: Deposit): Child => {
	const { t } = wizard;
	return [
		header(wizard, t("error")),
		$("div", { class: "failure", role: "alert" }, [
			$("kv-icon", { name: "ui--warning" }),
			$("p", {}, [t("happened")]),
			$("p", {}, [t("working")]),
			$("kv-button", { bordered: true, ...retry(() => wizard.loadMethods()) }, [
				t("@failure.again"),
			]),
		]),
	];
};

/**
 * A missing list and an empty one differ: without a list the loader shows, with an empty one the
 * notice that there are no methods. With three methods, the one at index 2 is drawn as the last.
 */
function methods(wizard: Deposit): Child {
	const { methods, t } = wizard;
	if (!methods) return $("kv-loader");
	if (!methods.length)
		return $("div", { class: "empty" }, [
			$("kv-icon", { name: "ui--cashier" }),
			$("p", {}, [t("no_methods")]),
		]);
	return methods.map((method, index) =>
		$("kv-payment-provider", {
			key: method,
			provider: JSON.stringify(method),
			deposit: true,
			last: index === methods.length - 1,
			"(click)": () => wizard.choose(method),
		}),
	);
}

const field = (
	label: string,
	placeholder: string,
	value: string,
	change: (value: string) => void,
): VNode =>
	$("label", { class: "field" }, [
		$("span", { class: "section-title" }, [label]),
		$("kv-form-control", {
			placeholder,
			required: true,
			autocomplete: "off",
			"[value]": value,
			"(valueChanged)": ({ value }) => change(String(value)),
		}),
	]);

/**
 * Both inputs get their value from the wizard and write each change back to it. `canSend` is read
 * once per drawing, so the button can only follow what was typed because each change renders
 * again.
 */
const verificationStep = (wizard: Deposit): Child => {
	const { $isSubmitting, accountId, amount, canSend, t, verificationCode } =
		wizard;
	return [
		header(wizard, wizard.activeMethod?.name, { hasBack: true }),
		$("div", { class: "content" }, [
			$("p", { class: "amount" }, [withCurrency(t, amount ?? 0)]),
			field(
				t("account_id"),
				t("account_placeholder", {}, "Account ID or Email"),
				accountId,
				(value) => {
					wizard.accountId = value;
					wizard.render();
				},
			),
			field(
				t("verificatioN_code"),
				t("code_placeholder", {}, "Verification Code"),
				verificationCode,
				(value) => {
					wizard.verificationCode = value;
					wizard.render();
				},
			),
		]),
		buttons(
			wizard,
			$(
				"kv-button",
				{
					primary: true,
					disabled: !canSend,
					loading: $isSubmitting,
					"(click)": () => wizard.pay(),
				},
				[t("continue")],
			),
		),
	];
};

/**
 * The record's type demands a view for each value of `step`, so a new step without one doesn't
 * compile.
 */
const steps: Record<Deposit["step"], (wizard: Deposit) => Child> = {
	"methods-step": (wizard) => [
		header(wizard, wizard.t("select")),
		methods(wizard),
	],
	"amount-step": amountStep,
	"verification-step": verificationStep,
	"result-step": (wizard) => result(wizard.result),
};

/** Leads to the provider, which gets what the wallet has written down for it. */
const providerForm = ({ form }: Deposit): VNode =>
	$(
		"form",
		{ id: "form", method: "POST", action: form?.url, hidden: true },
		form?.fields.map(([name, value]) =>
			$("input", { type: "hidden", name, value }),
		),
	);

/**
 * In a failure the key becomes "error" while the class still names the step. The provider's form
 * stands outside the keyed element, so it is drawn whatever the step; as long as `form` is missing
 * it has neither an address nor inputs.
 */
export default (wizard: Deposit) => {
	const { hasFailed, step } = wizard;
	return [
		$("style", {}, [css]),
		$(
			"div",
			{
				key: hasFailed ? "error" : step,
				class: ["step", step],
				"(keydown)": (event) => goOn(wizard, event),
			},
			[hasFailed ? errorView(wizard) : steps[step](wizard)],
		),
		providerForm(wizard),
	];
};
