import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	hasMany,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import type { Bet, BetStatus } from "./bet";
import type { Book } from "./book";
import { exact, round } from "./rounding";
import type { User } from "./user";
import "./betting";

/** A ticket of the sportsbook: all its bets must win. */
@model()
@endpoint("bet_slips", { isPaid: true })
@hasMany("bets")
@belongsTo("book")
@belongsTo("user")
export class BetSlip extends Resource {
	declare bets: Bet[];
	/** The book that it was opened from. */
	declare book: Book | undefined;
	declare user: User | undefined;

	declare status: BetStatus | undefined;
	/** Why the call to the operator has failed. */
	declare failure: string | null | undefined;
	/** The price, in the list of the user's exchange orders. */
	declare odds: number | undefined;
	/** What an order has brought or may bring, in the same list: it may be matched in part. */
	declare payout: number | undefined;
	@property(Number) accessor stake!: number;
	/** The most that it can pay. */
	@property(Number) accessor maxWin!: number;
	@property(time) accessor createdAt: Dayjs | undefined;

	/** The prices of its bets multiplied; 0 without bets. One that gives its stake back counts for 1. */
	get totalOdds(): number {
		const { bets } = this;
		if (!bets.length) return 0;
		const counting = bets.filter(({ status }) => status !== "draw");
		return exact(
			counting.reduce((total, { oddsValue }) => total * oddsValue, 1),
		);
	}

	/** What it pays if it isn't lost: reckoned from the total odds as people read them, with two decimals. */
	get possibleWin(): number {
		return round((this.stake || 0) * round(this.totalOdds, 2), 2);
	}

	/** The bets go with their slip, at the prices that the user sees. */
	override toJSON(): Record<string, unknown> {
		return {
			...super.toJSON(),
			bets: this.bets.map(({ oddsId, oddsValue }) => ({
				oddsId,
				lockedOdds: oddsValue,
			})),
		};
	}
}

type Figures = Record<string, number | string | null>;

declare global {
	interface GameRecords {
		BetSlip: BetSlip;
	}
	interface AnswerValues {
		/** A user's figures for administrators: of his bets, and of his fantasy games. */
		moxley: Figures;
		fantasy: Figures;
	}
}
