/*
 * Shows rows for payment methods, both for paying in and for being paid. All share the same limits
 * and fees, so the rows differ by name and by their flags alone.
 */
import { e } from "../../kvw/source/lib/e";
import "../../kvw/source/molecules/payment-provider/payment-provider";
import type { Control } from "../control";

const bounds = {
	depositMinAmount: 10,
	depositMaxAmount: 5000,
	withdrawalMinAmount: 10.99,
	withdrawalMaxAmount: 500.5,
	depositFeeRatio: 0,
	depositFeeStatic: 2,
};

/**
 * Fields come last: a provider given there would replace the whole object, limits included.
 */
const row = (name: string, fields: object = {}) =>
	e("kv-payment-provider", { provider: { ...bounds, name }, ...fields });

export default {
	title: "Payment method",
	examples: {
		"To pay in": () => {
			const list = document.createElement("div");
			list.append(
				row("Credit Card", { deposit: true }),
				row("Skrill", { deposit: true, last: true }),
			);
			return list;
		},
		"To be paid": () => row("Bank Transfer"),
		"One without a text of its own": () => row("Astro Wallet"),
	},
} satisfies Control;
