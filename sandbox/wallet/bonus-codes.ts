import { sameText } from "../auth/accounts";
import { resource } from "../frame/part";

/** A code that adds a bonus to a deposit. */
export interface BonusCode {
	id: number;
	name: string;
	/** The bonus, in per cent of the deposit. */
	percentageDeposit: number;
	/** The payout that releases it, in per cent. */
	percentagePayback: number;
	/** The largest bonus. */
	depositLimit: number | null;
	/** Offered to everybody, without being typed. */
	$isAutomatic?: boolean;
}

declare module "../frame/records" {
	interface WalletRecords {
		bonusCodes: BonusCode;
	}
}

export default resource({
	api: "wallet",
	name: "bonusCodes",
	seed({ wallet }) {
		wallet.bonusCodes.add({
			id: 1,
			name: "WELCOME",
			percentageDeposit: 15,
			percentagePayback: 20,
			depositLimit: 50,
		});
	},
	calls: {
		"GET auto_populatable": (call) => {
			call.payer();
			const { bonusCodes } = call.world.wallet;
			return { bonusCode: bonusCodes.find((code) => !!code.$isAutomatic) };
		},
		"POST check": (call) => {
			call.payer();
			const { name } = call.body;
			const { bonusCodes } = call.world.wallet;
			return {
				bonusCode: bonusCodes.find((code) => sameText(code.name, name)),
			};
		},
	},
});
