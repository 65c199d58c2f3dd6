import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import type { BetSlip } from "./bet-slip";
import type { Odds } from "./odds";
import "./betting";

/** "draw" gives the stake back. */
export type BetStatus = "pending" | "won" | "lost" | "draw";

/** One pick of a bet slip. */
@model()
@endpoint("bets")
@belongsTo("betSlip")
@belongsTo("odds")
export class Bet extends Resource {
	declare betSlip: BetSlip | undefined;
	declare odds: Odds | undefined;

	declare betSlipId: number;
	declare oddsId: number;
	declare status: BetStatus | undefined;
	@property(time) accessor createdAt: Dayjs | undefined;
	/** The price when the slip was placed. */
	@property(Number) accessor lockedOdds!: number;

	/** The price that counts: that of the placement, else the present one. */
	get oddsValue(): number {
		return this.lockedOdds || this.odds?.odds || 0;
	}
}

declare global {
	interface GameRecords {
		Bet: Bet;
	}
}
