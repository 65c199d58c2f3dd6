import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

/** A user's money account. */
@model()
@endpoint("accounts", { root: config.paymentUrl })
export class Account extends Resource<WalletRecords> {
	declare balance: number | string;

	/** Takes over what the wallet tells by itself. Older answers must not come back from the cache. */
	static takeNews(news: object): void {
		Account.purge("my");
		Account.resolve(news);
	}
}

declare global {
	interface WalletRecords {
		Account: Account;
	}
}
