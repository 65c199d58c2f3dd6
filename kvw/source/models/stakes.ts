import { sum } from "../lib/util";
import type { BetSlip } from "./bet-slip";
import { exact } from "./rounding";

export const totalStake = (slips: readonly BetSlip[]): number =>
	exact(sum(slips.map(({ stake }) => stake || 0)));

/** The stakes less all that the slips pay when they win. */
export const potentialLoss = (slips: readonly BetSlip[]): number =>
	exact(
		sum(slips.map(({ stake, totalOdds }) => (stake || 0) * (1 - totalOdds))),
	);
