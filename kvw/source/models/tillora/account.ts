import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

/** A user's money account. */
@model()
@endpoint("accounts", { root: config.paymentUrl })
export class Account extends Resource<WalletRecords> {
	declare balance: number | string;
}

declare global {
	interface WalletRecords {
		Account: Account;
	}
}
