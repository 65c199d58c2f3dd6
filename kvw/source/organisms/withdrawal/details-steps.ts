/*
 * Draws the two steps that ask who is paid: an account with its code, or a bank account with
 * requirements to agree to. Each input writes straight into the wizard's payment and renders the
 * wizard again, and that rendering decides whether the button can be pressed. The press hands over
 * to `authStep` or `authStepBT`, which send what the payment holds by then. Nothing is kept here
 * between renderings.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import { buttons, header } from "../../services/payments/steps";
import { withCurrency } from "../../services/texts/money";
import type { Withdrawal } from "./withdrawal";

/**
 * Each name is at once the property of the payment, the name of the control, and a class and key
 * of the label, so renaming one touches all four.
 */
type Detail =
	| "accountId"
	| "verificationCode"
	| "iban"
	| "swift"
	| "bankName"
	| "bankAddress"
	| "accountNumber"
	| "accountHolder";

/**
 * An `undefined` placeholder falls back to the label, which is how `bankTransferStep` skips it to
 * pass a hint.
 */
const field = (
	wizard: Withdrawal,
	name: Detail,
	label: string,
	placeholder = label,
	hint?: string,
): VNode => {
	// This is the payment of the current rendering. `amountStep` may replace it for another
	// method, and the inputs write to the new one only once they are rendered again.
	const payment: Pick<TransactionRequest, Detail> = wizard.payment;
	return $("label", { key: name, class: ["field", name] }, [
		$("span", { class: "section-title" }, [label]),
		hint && $("span", { class: "hint soft" }, [hint]),
		$("kv-form-control", {
			name,
			placeholder,
			required: true,
			"[value]": payment[name] ?? "",
			"(valueChanged)": ({ value }) => {
				// Stored untrimmed, since the value goes back into the control: trimming here
				// could take away the space just typed between two words.
				payment[name] = String(value);
				wizard.render();
			},
			"(blur)": () => {
				// Leaving a field that was never filled keeps it `undefined`; " NO9386 " becomes
				// "NO9386".
				payment[name] = payment[name]?.trim();
				wizard.render();
			},
		}),
	]);
};

/** Account and code at a provider that pays out by itself. */
export const verificationStep = (wizard: Withdrawal): Child => {
	// `$isSubmitting` stays true after the wallet has taken the request, so the button doesn't
	// open again.
	const { $isSubmitting, activeMethod, payment, t } = wizard;
	return [
		header(wizard, activeMethod?.name, { hasBack: true }),
		$("div", { class: "content" }, [
			field(
				wizard,
				"accountId",
				t("email"),
				t("email_placeholder", {}, "Email"),
			),
			field(
				wizard,
				"verificationCode",
				t("verification_code"),
				t("code_placeholder", {}, "Verification Code"),
			),
		]),
		buttons(
			wizard,
			$(
				"kv-button",
				{
					accent: true,
					disabled: $isSubmitting || !payment.isValidVerif,
					loading: $isSubmitting,
					"(click)": () => wizard.authStep(),
				},
				[t("continue")],
			),
		),
	];
};

/** The account that the money goes to, and what has to be agreed to before. */
export const bankTransferStep = (wizard: Withdrawal): Child => {
	// Without extra requirements there are no toggles and `btTogglesAgreed` is true. With two of
	// them, one switched on still leaves the button disabled.
	const { $isSubmitting, activeMethod, btExtraRequirements, payment, t } =
		wizard;
	return [
		header(wizard, activeMethod?.name, { hasBack: true }),
		$("div", { class: "content" }, [
			$("p", { class: "available" }, [
				t("amount"),
				$("span", { class: "amount" }, [withCurrency(t, payment.amount)]),
			]),
			field(wizard, "iban", t("iban"), undefined, t("ibanInfo")),
			field(wizard, "swift", t("swift"), undefined, t("ibanInfo")),
			field(wizard, "bankName", t("name")),
			field(wizard, "bankAddress", t("address")),
			field(wizard, "accountNumber", t("accountNumber")),
			field(wizard, "accountHolder", t("accountHolder")),
			btExtraRequirements?.map((key) =>
				$(
					"kv-toggle",
					{
						key,
						checked: wizard.btToggles.has(key),
						"(toggle)": (event) => wizard.toggleBtExtraRequirement(event, key),
					},
					[t(`bt_extra_requirements.${key}`)],
				),
			),
		]),
		buttons(
			wizard,
			$(
				"kv-button",
				{
					success: true,
					disabled:
						$isSubmitting || !payment.isValidBT || !wizard.btTogglesAgreed,
					loading: $isSubmitting,
					"(click)": () => wizard.authStepBT(),
				},
				[t("submit")],
			),
		),
	];
};
