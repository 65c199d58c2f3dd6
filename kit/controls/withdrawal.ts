/*
 * Shows the steps of a withdrawal, from the list of methods to a refusal. A new element gets one
 * method and a reload that sets the user locally. Later steps are reached by calling the element's
 * own methods through next, shortly after it is made.
 */
import { e } from "../../kvw/source/lib/e";
import type { Provider } from "../../kvw/source/models/tillora/provider";
import type { User } from "../../kvw/source/models/tillora/user";
import "../../kvw/source/organisms/withdrawal/withdrawal";
import type { Control } from "../control";

const method = {
	id: 4,
	name: "Bank Transfer",
	withdrawalType: "api",
	withdrawalMinAmount: 10.99,
	withdrawalMaxAmount: 500.5,
	depositFeeRatio: 0,
	depositFeeStatic: 2,
} as Provider;

type Wizard = HTMLElementTagNameMap["kv-withdrawal"];

/** The kit has no server. */
const wizard =
	(status: string, fields: object = {}, next?: (it: Wizard) => void) =>
	() => {
		const it = e("kv-withdrawal", {
			methods: [method],
			// Refers to the constant being assigned here, so it must not run before e has
			// returned.
			reload: async () => {
				it.user = { status, mainAccount: { balance: 100 } } as User;
			},
			...fields,
		}) as Wizard;
		// The element has to be returned first to get into the page; the step changes 300 ms
		// later.
		if (next) setTimeout(() => next(it), 300);
		return it;
	};

export default {
	title: "Withdrawal",
	examples: {
		Methods: wizard("verified"),
		"Too soon after a deposit": wizard("verified", {
			restrictedWithdrawal: true,
		}),
		"Nobody knows who it is": wizard("in_process"),
		Amount: wizard("verified", {}, (it) => it.amountStep(method)),
		"Bank account": wizard(
			"verified",
			{ btExtraRequirements: ["resident", "restricted_states", "deduction"] },
			(it) => {
				it.amountStep(method);
				it.afterAmountStep();
			},
		),
		"Account and code, after an attempt without an answer": wizard(
			"verified",
			{},
			(it) => {
				it.amountStep({ ...method, name: "Neteller" } as Provider);
				it.afterAmountStep();
				// Set after both steps, so that neither call can replace it.
				it.notice = "We can't tell yet whether your request has arrived.";
			},
		),
		"Refused by the wallet": wizard("verified", {}, (it) =>
			it.handleError({ errors: { amount: ["is more than your balance"] } }),
		),
	},
} satisfies Control;
