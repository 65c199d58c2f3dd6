import type { BetSlip } from "../../models/bet-slip";

/** Those that may be placed: the server hasn't said. */
const doubtful = new WeakSet<BetSlip>();

export const isInDoubt = (slip: BetSlip): boolean => doubtful.has(slip);

/** The slip goes out with the prices that its owner sees now, whatever becomes of them. */
export function lockPrices(slip: BetSlip): void {
	for (const bet of slip.bets) bet.lockedOdds ||= bet.odds?.odds ?? 0;
}

/** The present prices count again, unless the slip may be placed at those that were confirmed. */
export function freePrices(slip: BetSlip): void {
	if (!isInDoubt(slip)) for (const bet of slip.bets) bet.lockedOdds = 0;
}

export function noteDoubt(slip: BetSlip, isDoubtful: boolean): void {
	if (isDoubtful) doubtful.add(slip);
	else doubtful.delete(slip);
}
