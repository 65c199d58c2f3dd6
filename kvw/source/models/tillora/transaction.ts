import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	model,
	property,
	Resource,
	time,
} from "../../lib/model";
import { config } from "../../services/config";
import type { Bet } from "./bet";

/** One movement of money. Transactions are read through the class of bets. */
@model()
@endpoint("transactions", { root: config.paymentUrl })
@belongsTo("bet")
export class Transaction extends Resource<WalletRecords> {
	declare bet: Bet | undefined;

	declare betId: number | null | undefined;
	/** What the movement was, such as `buyin` or `distribute`. */
	declare kind: string;
	declare type: "debit" | "credit";
	declare amount: number;
	declare operation: string;
	@property(time) accessor createdAt: Dayjs | undefined;
}

declare global {
	interface WalletRecords {
		Transaction: Transaction;
	}
}
