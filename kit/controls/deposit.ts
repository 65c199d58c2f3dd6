import { e } from "../../kvw/source/lib/e";
import type { Provider } from "../../kvw/source/models/tillora/provider";
import "../../kvw/source/organisms/deposit/deposit";
import type { Control } from "../control";

const method = {
	id: 1,
	name: "Credit Card",
	depositType: "api",
	depositMinAmount: 10.5,
	depositMaxAmount: 5000,
	depositFeeRatio: 1.5,
	depositFeeStatic: 0,
} as Provider;

// The kit has no server.
const wizard = (fields: object = {}) => {
	const methods = [method, { ...method, id: 2, name: "Skrill" }];
	return e("kv-deposit", { methods, ...fields });
};

export default {
	title: "Deposit",
	examples: {
		Methods: () => wizard(),
		"No method": () => wizard({ methods: [] }),
		"Amount, with a code that nobody knows": () => {
			const it = wizard() as HTMLElementTagNameMap["kv-deposit"];
			it.bonus.name = "SUMMER";
			setTimeout(() => it.choose(method));
			return it;
		},
		"Account and code": () => {
			const it = wizard() as HTMLElementTagNameMap["kv-deposit"];
			setTimeout(() => {
				it.choose(method);
				it.amount = 20;
				it.afterAmountStep();
			});
			return it;
		},
	},
} satisfies Control;
