import { cents, exact } from "../wallet/bets";
import type { Tournament } from "./tournaments";

/** Shares of the pool by place, for up to so many entries. */
const SHARES: [number, number[]][] = [
	[5, [1]],
	[8, [0.65, 0.35]],
	[12, [0.5, 0.3, 0.2]],
	[18, [0.4, 0.3, 0.2, 0.1]],
	[27, [0.3704, 0.2667, 0.1778, 0.1037, 0.0814]],
	[36, [0.37, 0.25, 0.15, 0.1, 0.075, 0.055]],
];

/** The smallest prize, in entries. */
const LEAST_PRIZE = 1.5;

type Priced = Pick<
	Tournament,
	| "buyIn"
	| "details"
	| "fantasyTeamsCount"
	| "freeroll"
	| "guaranteedPrizePoolAmount"
	| "maxFantasyTeams"
	| "prizeDistributionRatio"
	| "prizeDistributionType"
	| "prizePoolAmount"
	| "prizes"
	| "satelliteCost"
	| "type"
>;

/**
 * Whether entries cost nothing, whatever the price says. Who guesses the score for free sends the same
 * as who wants to pay: nobody may lose money by it.
 */
export const isFree = ({
	freeroll,
	details,
}: Pick<Priced, "freeroll" | "details">): boolean =>
	freeroll || details.predictionType === "question";

/** What is there to win once its price has been paid so many times. */
export function prizePool(tournament: Priced, times: number): number {
	const { buyIn, details, guaranteedPrizePoolAmount } = tournament;
	const guarantee = Number(guaranteedPrizePoolAmount);
	const covered = (details.gppCoverage ?? 100) / 100;
	const kept = (details.subtractiveRake ?? 0) / 100;
	const paid = isFree(tournament) ? 0 : buyIn * times;
	const pool =
		paid * (1 - covered - kept) + Math.max(guarantee, paid * covered);
	// The house takes its part out of what is paid, never out of the guarantee.
	return cents(Math.max(guarantee, pool));
}

/** The part of an entry's price that the house keeps. */
export function rakeOf(buyIn: number, maxFantasyTeams: number): number {
	let share = 0.1;
	if (maxFantasyTeams === 2) share = 0.05;
	else if (buyIn >= 5000) share = 0.03;
	else if (buyIn >= 500) share = 0.05;
	else if (buyIn >= 200) share = 0.07;
	else if (buyIn >= 80) share = 0.085;
	return cents(buyIn * share);
}

/**
 * The money by place, the best first. Where things are handed over there is none. What a jackpot pays
 * depends on how far the best have come.
 */
export function prizes(tournament: Priced, best: number): number[] {
	const { prizePoolAmount: pool, fantasyTeamsCount: count } = tournament;
	if (!pool || !count || tournament.prizes.length) return [];
	switch (tournament.prizeDistributionType) {
		case "winner_takes_all":
			return [pool];
		case "double_or_nothing":
			return doubles(tournament);
		case "satellite":
			return seats(tournament);
		case "normal":
			return ladder(tournament);
		case "jackpot":
			return [cents(pool * jackpotShare(tournament, best))];
	}
}

/** The part of the pool that belongs to the highest count that somebody has reached. */
function jackpotShare({ details }: Priced, best: number): number {
	const reached = Object.keys(details.jackpotLimits ?? {})
		.map(Number)
		.filter((count) => count <= best);
	return details.jackpotLimits?.[Math.max(...reached)] ?? 0;
}

function doubles({ buyIn, fantasyTeamsCount: count }: Priced): number[] {
	const winners = Array<number>(Math.floor(count / 2)).fill(buyIn * 2);
	return count % 2 ? [...winners, buyIn] : winners;
}

function seats(tournament: Priced): number[] {
	const { prizePoolAmount: pool, buyIn, fantasyTeamsCount } = tournament;
	const cost = tournament.satelliteCost ?? 0;
	const full = cost > 0 ? Math.floor(exact(pool / cost)) : 0;
	const won: number[] = [];
	let left = pool;
	while (won.length < fantasyTeamsCount && left > 0) {
		const prize = Math.min(won.length < full ? cost : buyIn * 2, left);
		if (prize <= 0) break;
		won.push(prize);
		left = cents(left - prize);
	}
	return won;
}

function ladder(tournament: Priced): number[] {
	const { prizePoolAmount: pool, fantasyTeamsCount: count } = tournament;
	const shares = SHARES.find(([most]) => count <= most)?.[1];
	if (shares)
		return addingUp(
			pool,
			shares.map((share) => cents(share * pool)),
		);
	const weights = Array.from(
		{ length: paidPlaces(tournament) },
		(_, place) => 1 / (place + 2),
	);
	const sum = weights.reduce((one, other) => one + other, 0);
	return addingUp(
		pool,
		weights.map(
			(weight) => Math.floor(exact((pool * 100 * weight) / sum)) / 100,
		),
	);
}

/** The first place takes what rounding has left over, or pays for it. */
function addingUp(pool: number, [, ...others]: number[]): number[] {
	return [others.reduce((left, prize) => cents(left - prize), pool), ...others];
}

function paidPlaces(tournament: Priced): number {
	const { buyIn, prizePoolAmount: pool, fantasyTeamsCount } = tournament;
	const least = (LEAST_PRIZE * buyIn) / pool;
	const ratio = tournament.prizeDistributionRatio || 15;
	const most = Math.ceil((fantasyTeamsCount * ratio) / 100);
	let places = 1;
	let sum = 0;
	while (places <= most) {
		sum += 1 / (places + 1);
		if (1 / (places + 1) / sum < least) break;
		places++;
	}
	return Math.max(1, places - 1);
}
