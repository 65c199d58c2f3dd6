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
	| "guaranteedPrizePoolAmount"
	| "maxFantasyTeams"
	| "prizeDistributionRatio"
	| "prizeDistributionType"
	| "prizePoolAmount"
	| "satelliteCost"
	| "type"
>;

/** What is there to win with the entries so far. */
export function prizePool(tournament: Priced): number {
	const { buyIn, fantasyTeamsCount: count, details } = tournament;
	const covered = (details.gppCoverage ?? 100) / 100;
	const kept = (details.subtractiveRake ?? 0) / 100;
	const paid = buyIn * count;
	const pool =
		paid * (1 - covered - kept) +
		Math.max(tournament.guaranteedPrizePoolAmount, paid * covered);
	return Math.round(pool * 100) / 100;
}

/** The part of an entry's price that the house keeps. */
export function rakeOf(buyIn: number, maxFantasyTeams: number): number {
	let share = 0.1;
	if (maxFantasyTeams === 2) share = 0.05;
	else if (buyIn >= 5000) share = 0.03;
	else if (buyIn >= 500) share = 0.05;
	else if (buyIn >= 200) share = 0.07;
	else if (buyIn >= 80) share = 0.085;
	return Math.round(buyIn * share * 100) / 100;
}

/** The prizes by place, the best first. */
export function prizes(tournament: Priced): number[] {
	const { prizePoolAmount: pool, fantasyTeamsCount: count } = tournament;
	if (!pool || !count) return [];
	switch (tournament.prizeDistributionType) {
		case "winner_takes_all":
			return [pool];
		case "double_or_nothing":
			return doubles(tournament);
		case "satellite":
			return seats(tournament);
		case "normal":
			return ladder(tournament);
		default:
			return [];
	}
}

function doubles({ buyIn, fantasyTeamsCount: count }: Priced): number[] {
	const winners = Array<number>(Math.floor(count / 2)).fill(buyIn * 2);
	return count % 2 ? [...winners, buyIn] : winners;
}

function seats(tournament: Priced): number[] {
	const { prizePoolAmount: pool, buyIn, fantasyTeamsCount } = tournament;
	const cost = tournament.satelliteCost ?? 0;
	const full = cost > 0 ? Math.floor(pool / cost) : 0;
	const won: number[] = [];
	let left = pool;
	while (won.length < fantasyTeamsCount && left > 0) {
		const prize = Math.min(won.length < full ? cost : buyIn * 2, left);
		if (prize <= 0) break;
		won.push(prize);
		left = Math.round((left - prize) * 100) / 100;
	}
	return won;
}

function ladder(tournament: Priced): number[] {
	const { prizePoolAmount: pool, fantasyTeamsCount: count } = tournament;
	const shares = SHARES.find(([most]) => count <= most)?.[1];
	if (shares)
		return shares.map((share) => Math.round(share * pool * 100) / 100);
	const weights = Array.from(
		{ length: paidPlaces(tournament) },
		(_, place) => 1 / (place + 2),
	);
	const sum = weights.reduce((one, other) => one + other, 0);
	const inCents = weights.map((weight) =>
		Math.floor((pool * 100 * weight) / sum),
	);
	const given = inCents.reduce((one, other) => one + other, 0);
	const [first = 0, ...others] = inCents;
	return [first + Math.round(pool * 100) - given, ...others].map(
		(prize) => prize / 100,
	);
}

function paidPlaces(tournament: Priced): number {
	const { buyIn, prizePoolAmount: pool, fantasyTeamsCount } = tournament;
	const least = (LEAST_PRIZE * buyIn) / pool;
	const ratio = tournament.prizeDistributionRatio || 15;
	const most = Math.ceil(fantasyTeamsCount * ratio * 0.01);
	let places = 1;
	let sum = 0;
	while (places <= most) {
		sum += 1 / (places + 1);
		if (1 / (places + 1) / sum < least) break;
		places++;
	}
	return Math.max(1, places - 1);
}
