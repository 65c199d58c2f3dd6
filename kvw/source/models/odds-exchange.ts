import type { Dayjs } from "dayjs";
import {
	type Answer,
	type Base,
	endpoint,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import { BetSlip } from "./bet-slip";
import { exact } from "./rounding";
import "./betting";

/**
 * An order of the betting exchange: for an outcome, or against it. An order that is read by its id
 * stands under `oddsExchanges` by itself, not in a list.
 */
@model()
@endpoint("odds_exchanges", {
	isPaid: true,
	purpose: ({ bets }) => bets?.exchange?.oddsId,
	receipt: "oddsExchanges",
})
export class OddsExchange extends Resource {
	declare oddsId: number;
	declare type: "back" | "lay";
	declare status: "pending" | "won" | "lost";
	/** The order that this one answers. */
	declare counterBetId: number | null | undefined;
	/** The price. */
	@property(Number) accessor odds!: number;
	@property(Number) accessor stake!: number;
	@property(Number) accessor payout!: number;
	@property(Number) accessor liability!: number;
	/** The part of the stake that other orders have met. */
	@property(Number) accessor matchedAmount!: number;
	@property(Number) accessor commission!: number;
	@property(time) accessor createdAt: Dayjs | undefined;

	/** The part of the stake that others can still answer. */
	get openStake(): number {
		return exact(this.stake - (this.matchedAmount || 0));
	}

	/**
	 * The history comes as bet slips with the ids of the orders. They stay by themselves, for slips of
	 * the same ids are other tickets.
	 */
	static override resolve<R extends Base<object>>(
		this: new () => R,
		answer: { betSlips?: object[] },
	): Answer<NonNullable<R["$records"]>> {
		answer.betSlips &&= answer.betSlips.map(byItself);
		return Resource.resolve.call(OddsExchange as never, answer) as never;
	}
}

function byItself(row: object): BetSlip {
	if (row instanceof BetSlip) return row;
	const slip = new BetSlip();
	// What the class works out itself can't be set.
	for (const [name, value] of Object.entries(row))
		Reflect.set(slip, name, value);
	return slip;
}

declare global {
	interface GameRecords {
		OddsExchange: OddsExchange;
	}
}
