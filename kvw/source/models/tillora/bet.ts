import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { Pool } from "./pool";
import type { User } from "./user";

/**
 * A stake in a game's pool. Reading the bets gives the ledger: its `transactions`, with their bets,
 * pools and users.
 */
@model()
// The game has bets, too: without a wallet they must not take over their place.
@endpoint("bets", { root: config.paymentUrl || "null" })
@belongsTo("user")
@belongsTo("pool")
export class Bet extends Resource<WalletRecords> {
	declare user: User | undefined;
	declare pool: Pool | undefined;

	/** In a fantasy pool the fantasy team's id. */
	declare uid: number;
	declare status: string;
	/** Set when a tournament ticket paid. */
	declare ticket: number | null | undefined;
	declare poolId: number;
	declare userId: number;
}

declare global {
	interface WalletRecords {
		Bet: Bet;
	}
}
