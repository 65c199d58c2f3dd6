import { resource } from "../frame/part";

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

export default resource({ api: "game", name: "bets" });
