import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

/** A code that adds a bonus to a deposit. */
@model()
@endpoint("bonus_codes", { root: config.paymentUrl })
export class BonusCode extends Resource<WalletRecords> {
	declare name: string;
	/** The bonus, in per cent of the deposit. */
	declare percentageDeposit: number;
	/** The payout that releases it, in per cent. */
	declare percentagePayback: number;
	/** The largest bonus. */
	declare depositLimit: number | null | undefined;
}

declare global {
	interface WalletRecords {
		BonusCode: BonusCode;
	}
}
