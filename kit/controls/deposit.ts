/*
 * Shows the deposit wizard at several of its steps. Each example creates the element with its
 * methods and returns it at once; a callback then takes it further through the wizard's own
 * methods, as a person would.
 */
import { e } from "../../kvw/source/lib/e";
import type { Provider } from "../../kvw/source/models/tillora/provider";
import "../../kvw/source/organisms/deposit/deposit";
import type { Control } from "../control";

type Wizard = HTMLElementTagNameMap["kv-deposit"];

/**
 * The cast lets the record do with the fields named here. The amount of 50 used below lies between
 * its limits of 10.5 and 5000.
 */
const method = {
	id: 1,
	name: "Credit Card",
	depositType: "api",
	depositMinAmount: 10.5,
	depositMaxAmount: 5000,
	depositFeeRatio: 1.5,
	depositFeeStatic: 0,
} as Provider;

/** The kit has no server: the methods are given, and people go on from them. */
const wizard =
	(methods: object[], goOn: (wizard: Wizard) => void = () => {}) =>
	() => {
		// The second frame comes after the first drawing, so what the callback sets is not undone
		// by it.
		const it = e("kv-deposit", { methods }) as Wizard;
		// It begins anew with its first drawing.
		requestAnimationFrame(() => requestAnimationFrame(() => goOn(it)));
		return it;
	};

export default {
	title: "Deposit",
	examples: {
		Methods: wizard([method, { ...method, id: 2, name: "Skrill" }]),
		"No method": wizard([]),
		"An amount, with a bonus": wizard([method], (it) => {
			it.choose(method);
			it.amount = 50;
			it.bonus.name = "WELCOME";
			Object.assign(it.bonus, {
				code: { percentageDeposit: 15, percentagePayback: 20 },
			});
		}),
		"Account and code": wizard([method], (it) => {
			// The order counts: the method, then the amount, then the step that goes on from both.
			it.choose(method);
			it.amount = 50;
			it.afterAmountStep();
		}),
	},
} satisfies Control;
