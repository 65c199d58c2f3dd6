/*
 * Describes an entry of the wallet's activity list with its bet, user and pool. The pool's id is
 * not declared as data but derived from the linked bet.
 */
import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { Bet } from "./bet";
import type { Pool } from "./pool";
import type { User } from "./user";

/** What a user did with money in the games. */
@model()
@endpoint("player_activities", { root: config.paymentUrl })
@belongsTo("bet")
@belongsTo("user")
@belongsTo("pool")
export class PlayerActivity extends Resource<WalletRecords> {
	declare bet: Bet | undefined;
	declare user: User | undefined;
	declare pool: Pool | undefined;

	declare status: string;
	/** The balance after it. */
	declare balance: string | number;
	declare createdAt: string;

	/**
	 * A bet with `poolId` 3 gives 3; without a linked bet it is undefined.
	 */
	get poolId(): number | undefined {
		return this.bet?.poolId;
	}
}

declare global {
	interface WalletRecords {
		PlayerActivity: PlayerActivity;
	}
}
