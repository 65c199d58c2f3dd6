import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";

/** What the best share once they have so many right rows, or in other games so many points. */
interface Jackpot {
	count: number;
	amount: number;
}

/** The prizes of a jackpot, the highest first; none in games that pay by place. */
export function jackpots(
	{ jackpotLimits, prizeDistributionType }: Tournament,
	pool: number,
): Jackpot[] {
	if (prizeDistributionType !== "jackpot") return [];
	return Object.entries(jackpotLimits ?? {})
		.map(([count, part]) => ({
			count: Number(count),
			amount: exact(pool * part),
		}))
		.sort((one, other) => other.count - one.count);
}
