import { endpoint, hasMany, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { Bet } from "./bet";

/** A game's pot. */
@model()
@endpoint("pools", { root: config.paymentUrl })
@hasMany("bets")
export class Pool extends Resource<WalletRecords> {
	declare bets: Bet[];

	/** The tournament of a `fantasy` pool, the order of an `exchange` pool, else the bet slip. */
	declare uid: number;
	/** `fantasy`, `exchange`, or anything else for the sportsbook. */
	declare game: string;
}

declare global {
	interface WalletRecords {
		Pool: Pool;
	}
}
