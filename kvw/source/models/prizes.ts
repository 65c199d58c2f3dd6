import { camelCase, sum } from "../lib/util";
import { exact } from "./rounding";

/** What the prizes of a tournament depend on; amounts in money, shares in per cent. */
export interface PrizeTerms {
	readonly buyIn?: number;
	readonly fantasyTeamsCount?: number;
	readonly prizePoolAmount?: number;
	readonly guaranteedPrizePoolAmount?: number;
	readonly prizeDistributionType?: string | null;
	/** How many of the entries are paid. */
	readonly prizeDistributionRatio?: number | null;
	/** The value of one seat in the target tournament. */
	readonly satelliteCost?: number;
	/** How much of the buy-ins goes into the guarantee. */
	readonly gppCoverage?: number | null;
	/** What the operator takes out of the buy-ins. */
	readonly subtractiveRake?: number | null;
}

/** Up to so many entries, these shares of the pool go to the first places. */
const PRIZE_TABLE: readonly (readonly [entries: number, shares: number[]])[] = [
	[5, [1]],
	[8, [0.65, 0.35]],
	[12, [0.5, 0.3, 0.2]],
	[18, [0.4, 0.3, 0.2, 0.1]],
	[27, [0.3704, 0.2667, 0.1778, 0.1037, 0.0814]],
	[36, [0.37, 0.25, 0.15, 0.1, 0.075, 0.055]],
];

/** The smallest prize of a larger tournament, in buy-ins. */
const MIN_PAYOUT = 1.5;
const DEFAULT_RATIO = 15;

const amount = (value?: number | null): number => Number(value) || 0;

/** The pool that the entries produce; before the second one, that of two. */
export function prizePool(terms: PrizeTerms): number {
	const paid = amount(terms.buyIn) * (amount(terms.fantasyTeamsCount) || 2);
	const coverage = (terms.gppCoverage ?? 100) / 100;
	const subtracted = amount(terms.subtractiveRake) / 100;
	const guarantee = amount(terms.guaranteedPrizePoolAmount);
	const pool =
		paid * (1 - coverage - subtracted) + Math.max(guarantee, paid * coverage);
	// The operator's share comes out of the buy-ins, never out of what he has promised.
	return exact(Math.max(guarantee, pool));
}

/** The weight of a place, counted from 1, among those that are paid. */
const weight = (place: number) => 1 / (place + 1);

/**
 * How many places a tournament of more than 36 entries pays: as many as the ratio allows, while the
 * last of them still gets one and a half buy-ins.
 */
export function maxPayouts(terms: PrizeTerms): number {
	const least =
		(MIN_PAYOUT * amount(terms.buyIn)) / amount(terms.prizePoolAmount) || 0;
	const ratio = amount(terms.prizeDistributionRatio) || DEFAULT_RATIO;
	const most = Math.ceil((amount(terms.fantasyTeamsCount) * ratio) / 100);
	let places = 1;
	let total = weight(1);
	while (places < most) {
		const next = weight(places + 1);
		total += next;
		if (next / total < least) break;
		places++;
	}
	return places;
}

function normal(terms: PrizeTerms): number[] {
	const pool = amount(terms.prizePoolAmount);
	const entries = amount(terms.fantasyTeamsCount);
	if (entries < 1) return [pool];
	const shares = PRIZE_TABLE.find(([most]) => entries <= most)?.[1];
	if (shares) return shares.map((share) => exact(share * pool));

	const weights = Array.from({ length: maxPayouts(terms) }, (_, index) =>
		weight(index + 1),
	);
	const total = sum(weights);
	const poolCents = exact(pool * 100);
	const cents = weights.map((share) =>
		Math.floor(exact((poolCents * share) / total)),
	);
	const left = Math.ceil(exact(poolCents - sum(cents)));
	return cents.map((prize, index) => (index ? prize : prize + left) / 100);
}

/** How many seats in the target tournament the pool pays for. */
export function satelliteTickets(terms: PrizeTerms): number {
	const cost = amount(terms.satelliteCost);
	return cost > 0 ? Math.floor(exact(amount(terms.prizePoolAmount) / cost)) : 0;
}

/** Seats first; the rest of the pool pays buy-ins back twofold. */
function satellite(terms: PrizeTerms): number[] {
	const seats = satelliteTickets(terms);
	const prizes: number[] = [];
	let left = amount(terms.prizePoolAmount);
	while (prizes.length < amount(terms.fantasyTeamsCount)) {
		const prize = Math.min(
			prizes.length < seats
				? amount(terms.satelliteCost)
				: 2 * amount(terms.buyIn),
			left,
		);
		if (prize <= 0) break;
		prizes.push(prize);
		left = exact(left - prize);
	}
	return prizes;
}

/** The better half wins twice the buy-in; who stands in the middle gets it back. */
function doubleOrNothing(terms: PrizeTerms): number[] {
	const buyIn = amount(terms.buyIn);
	const entries = amount(terms.fantasyTeamsCount);
	const prizes = Array<number>(Math.floor(entries / 2)).fill(2 * buyIn);
	if (entries % 2 || entries < 1) prizes.push(buyIn);
	return prizes;
}

/** The prizes by place, best first, for each way of dividing the pool. */
export const distributions = {
	normal,
	entrantsBased: normal,
	doubleOrNothing,
	winnerTakesAll: (terms: PrizeTerms): number[] => [
		amount(terms.prizePoolAmount),
	],
	satellite,
};

/** The prizes by place for the tournament's own way; none where places have no fixed prize. */
export function prizesOf(terms: PrizeTerms): readonly number[] | undefined {
	if (!amount(terms.prizePoolAmount)) return [0];
	const type = camelCase(terms.prizeDistributionType);
	return Object.hasOwn(distributions, type)
		? distributions[type as keyof typeof distributions](terms)
		: undefined;
}
