import type { Odds } from "../../models/odds";
import type { OddsExchange } from "../../models/odds-exchange";
import { exact } from "../../models/rounding";
import { isClosed } from "../../services/still-offered";

export type Side = OddsExchange["type"];
export type Column = Side | "stake" | "profit" | "payout" | "liability";

/** The side that somebody takes, with what its form shows. */
export const exchanges: Record<Side, readonly Column[]> = {
	back: ["back", "stake", "profit"],
	lay: ["lay", "stake", "payout", "liability"],
};

export const sides = Object.keys(exchanges).sort() as Side[];

export const opposite = (side: Side): Side => (side === "lay" ? "back" : "lay");

/** An order that is being written. What was typed and left is a text with two decimals. */
export interface Selection {
	type: Side;
	/** The place in the ladder that was pressed, from the best price. */
	priority: number;
	/** It is always a new one. */
	id: -1;
	/** The order that stood there, or -1. */
	counterBetId: number;
	odds: number | string;
	stake: number | string;
}

/** An order as it is sent. */
export interface Order {
	id: -1;
	oddsId: number;
	odds: number | string;
	type: Side;
	stake: number | string;
	counterBetId?: number;
}

/** The open orders of an outcome, on each side the best for whoever answers them first. */
export function ladderOf(odds?: Odds): Record<Side, OddsExchange[]> {
	const open = odds && !isClosed(odds) ? odds.oddsExchanges : [];
	const on = (side: Side) =>
		open
			.filter(({ type }) => type === side)
			.sort((one, other) => one.odds - other.odds);
	return { back: on("back"), lay: on("lay").reverse() };
}

/** The order that a selection answers: it goes out as a new one at any other price. */
export const answeredBy = (
	{ counterBetId, odds }: Selection,
	outcome: Odds,
): OddsExchange | undefined =>
	(outcome.book?.odds ?? [])
		.flatMap(({ oddsExchanges }) => oddsExchanges)
		.find((order) => order.id === counterBetId && order.odds === Number(odds));

/** Whether two orders want the same, whatever they answer. */
export const isSame = (one: Partial<Order>, other: Order): boolean =>
	one.oddsId === other.oddsId &&
	one.type === other.type &&
	Number(one.odds) === Number(other.odds) &&
	Number(one.stake) === Number(other.stake);

type Amounts = Partial<Pick<Selection, "odds" | "stake">>;

const figures = ({ odds, stake }: Amounts) => [
	Number(odds) || 0,
	Number(stake) || 0,
];

export function payoutOf(amounts: Amounts): number {
	const [odds = 0, stake = 0] = figures(amounts);
	return exact(odds * stake);
}

/** What a back order wins, and a lay order may cost. */
export function gainOf(amounts: Amounts): number {
	const [odds = 0, stake = 0] = figures(amounts);
	return odds && exact(odds * stake - stake);
}
