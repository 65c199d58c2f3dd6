import { resource } from "../frame/part";

/** A line of the ledger. */
export interface Transaction {
	id: number;
	/** The stake it belongs to. */
	betId: number | null;
	kind:
		| "buyin"
		| "rake"
		| "distribute"
		| "buyin_refund"
		| "rake_refund"
		| "distribute_refund"
		| "guaranteed_prize_pool"
		| "deposit"
		| "withdraw"
		| "withdraw_lock"
		| "withdraw_unlock"
		| "manual_credit"
		| "affiliate_share"
		| "bonus_payback"
		| "bonus_payback_refund";
	type: "debit" | "credit";
	amount: number;
	operation: string;
	createdAt: string;
	$userId: number;
	/** The main account's balance after it. */
	$balance: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		transactions: Transaction;
	}
}

export default resource({ api: "wallet", name: "transactions" });
