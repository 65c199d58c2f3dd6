import { resource } from "../frame/part";
import { cents } from "../wallet/bets";

/** How a bet ended; "draw" gives the stake back. */
export type BetStatus = "pending" | "won" | "lost" | "draw";

/** One pick of a slip. */
export interface Bet {
	id: number;
	betSlipId: number;
	oddsId: number;
	/** The price when the slip was placed. */
	lockedOdds: number;
	status: BetStatus;
	createdAt: string;
}

declare module "../frame/records" {
	interface GameRecords {
		bets: Bet;
	}
}

/** The prices of a slip multiplied. What it pays is reckoned from the figure that players see. */
export const together = (prices: readonly number[]): number =>
	cents(prices.reduce((product, price) => product * price, 1));

export default resource({ api: "game", name: "bets" });
