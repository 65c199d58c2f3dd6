import { clamp } from "../../../lib/util";
import { round } from "../../../models/rounding";
import type { Draft, JackpotPrize } from "../draft";

/** How the money is shared out; operators have two more ways. */
export const distributions = [
	"normal",
	"double_or_nothing",
	"winner_takes_all",
] as const;
export const operatorDistributions = [
	...distributions,
	"satellite",
	"jackpot",
] as const;

/** How many in a hundred entries are paid. */
export const ratios = [10, 15, 20] as const;

/** Where the money comes from. */
export const prizePoolTypes = ["buyIn", "guaranteed", "freeroll"] as const;
export type PrizePoolType = (typeof prizePoolTypes)[number];

/** An amount that can be paid, within its bounds. */
export const boundBuyIn = (amount: number, least: number, most: number) =>
	round(clamp(amount || 0, least, most), 2);

export const prizePoolType = (tournament?: Draft): PrizePoolType =>
	tournament?.freeroll
		? "freeroll"
		: tournament?.guaranteed
			? "guaranteed"
			: "buyIn";

/** The things that can be won, without the rows that nobody has filled in. */
export const namedPrizes = (tournament?: Draft): string[] =>
	(tournament?.prizes ?? []).map((prize) => prize.trim()).filter(Boolean);

/** Sorts the lines by their number of right rows, and gives the share that each of these numbers wins. */
export function jackpotLimits(prizes: JackpotPrize[]): Record<string, number> {
	prizes.sort((a, b) => a.count - b.count);
	return Object.fromEntries(
		prizes
			.filter(({ count, percentage }) => count > 0 && percentage > 0)
			.map(({ count, percentage }) => [count, round(percentage / 100, 2)]),
	);
}
