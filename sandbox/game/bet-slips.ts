import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { BetStatus } from "./bets";

/** A ticket of the sportsbook: all its bets must win. */
export interface BetSlip {
	id: number;
	/** Who placed it. */
	userId: number;
	stake: number;
	/** The most that it can pay. */
	maxWin: number;
	status: BetStatus;
	createdAt: string;
	/** The prices of its bets multiplied. */
	$odds: number;
}

declare module "../frame/records" {
	interface GameRecords {
		betSlips: BetSlip;
	}
}

/** What both tables of bets show and sort by. */
interface Placed {
	id: number;
	createdAt: string;
	stake: number;
	status: BetStatus;
}

/** One page of somebody's bets, sorted by a column of their table: the newest first unless told otherwise. */
export function pageOfBets<T extends Placed>(
	call: Call,
	bets: readonly T[],
	oddsOf: (bet: T) => number,
): T[] {
	const columns: Record<string, (bet: T) => string | number> = {
		created: (bet) => bet.createdAt,
		betslip: (bet) => bet.id,
		stake: (bet) => bet.stake,
		odds: oddsOf,
		payout: (bet) => (bet.status === "lost" ? 0 : bet.stake * oddsOf(bet)),
		status: (bet) => bet.status,
	};
	const name = call.text("order") ?? "created";
	const by = columns[name] ?? ((bet: T) => bet.createdAt);
	const rising = call.text("descending") === "false" ? 1 : -1;
	const sorted = bets.toSorted((a, b) => {
		const [one, other] = [by(a), by(b)];
		if (one === other) return b.id - a.id;
		return one > other ? rising : -rising;
	});
	return call.page(sorted, 15);
}

export default resource({
	api: "game",
	name: "betSlips",
	calls: {
		GET: (call) => {
			const { game } = call.world;
			const own = game.betSlips.where("userId", call.signedIn().id);
			const betSlips = pageOfBets(call, own, (slip) => slip.$odds);
			const bets = betSlips.flatMap(({ id }) =>
				game.bets.where("betSlipId", id),
			);
			return { ...call.named({ betSlips, bets }), total: own.length };
		},
	},
});
