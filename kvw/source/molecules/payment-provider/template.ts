/*
 * Draws a payment provider as a single button with its icon, name, bounds, fee and a note. The
 * `deposit` flag picks the bounds and the note. Without a provider only the style is left.
 */
import "../../atoms/icons/icons";
import { $, type Child, type VNode } from "../../lib/template";
import { logoOf } from "../../services/payments/provider";
import { withCurrency } from "../../services/texts/money";
import type { PaymentProvider } from "./payment-provider";
import css from "./style.css?inline";

/** The methods that have something to know, when paying in and when paying out. */
const INFORMED: Record<string, [deposit: boolean, withdrawal: boolean]> = {
	Neteller: [true, true],
	PayPal: [true, false],
	Skrill: [true, true],
	Paysafecard: [true, true],
	"Credit Card": [true, true],
	PayU: [true, false],
	"Bank Transfer": [false, true],
};

/**
 * Gives the key of the note: "Bank Transfer" when paying out becomes "BankTransferWithdrawal".
 * Names are matched to the letter, and one that isn't listed gets "Default".
 */
function information(name: string, isDeposit: boolean): string {
	const [deposit, withdrawal] = INFORMED[name] ?? [false, false];
	if (!(isDeposit ? deposit : withdrawal)) return "Default";
	return name.replaceAll(" ", "") + (isDeposit ? "Deposit" : "Withdrawal");
}

const figure = (label: string, value: string): VNode =>
	$("span", { class: "part" }, [
		$("span", { class: "soft" }, [`${label} `]),
		$("b", {}, [value]),
	]);

function row({ deposit, provider, t }: PaymentProvider): Child {
	if (!provider) return undefined;
	const { depositFeeRatio: ratio, depositFeeStatic: fixed, name } = provider;
	const logo = logoOf(provider);
	const [min, max] = deposit
		? [provider.depositMinAmount, provider.depositMaxAmount]
		: [provider.withdrawalMinAmount, provider.withdrawalMaxAmount];
	// Amounts may come as text: "2500.5" becomes "2500.50".
	const sum = (amount: number | string) =>
		withCurrency(t, Number(amount).toFixed(2));
	// A ratio other than 0 wins over the fixed fee. A missing ratio turns into NaN, which falls
	// through to the fixed one, and without that to 0.
	const fee = Number(ratio)
		? `${Number(ratio)} %`
		: withCurrency(t, Number(fixed ?? 0));
	// The provider's own name is handed over for a logo that the texts don't know.
	return $("button", { class: "plain method", type: "button" }, [
		$("kv-icon", { class: ["default-col", logo], name: `social--${logo}` }),
		$("span", { class: "name" }, [t(logo, {}, name)]),
		$("span", { class: "figures" }, [
			figure(t("min"), sum(min)),
			figure(t("max"), sum(max)),
			figure(t("fees"), fee),
		]),
		$("span", { class: "soft about" }, [t(information(name, deposit))]),
	]);
}

export default (element: PaymentProvider) => [
	$("style", {}, [css]),
	row(element),
];
