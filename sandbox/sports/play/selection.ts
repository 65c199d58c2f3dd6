import type { PositionName } from "../../../kelvane-rules";
import { Random } from "../../frame/random";
import type { Side } from "./duel";
import type { Athlete, Entry, Selection } from "./script";

export type Places = { readonly [P in PositionName]?: number };

export interface Club {
	readonly id: number;
	/** The advantage over an average team, as a share. */
	readonly strength: number;
	readonly squad: readonly Athlete[];
}

/** The season's round, which decides who is hurt or banned. */
export interface Occasion {
	season: number;
	round: number;
}

/** Longest way into a season that anybody is hurt or banned. */
const ROUNDS = 40;

/** Why somebody misses a round, if he does. */
export function absence(
	athlete: Athlete,
	{ season, round }: Occasion,
): "injured" | "suspended" | undefined {
	const random = new Random(`absence ${season} ${athlete.id}`);
	const hurt = random.chance(0.6) ? random.whole(1, ROUNDS) : ROUNDS;
	if (round >= hurt && round < hurt + random.whole(1, 5)) return "injured";
	if (random.chance(0.4) && round === random.whole(2, ROUNDS)) {
		return "suspended";
	}
	return undefined;
}

/** A team's choice for a match: `places` to start with and so many of each position on the bench. */
export function select(
	club: Club,
	occasion: Occasion,
	places: Places,
	bench: Places = {},
): Side {
	const random = new Random(
		`side ${occasion.season} ${occasion.round} ${club.id}`,
	);
	const ranked = club.squad
		.map((athlete) => ({
			athlete,
			worth: athlete.skill + random.normal(0, 0.35),
			absence: absence(athlete, occasion),
		}))
		.sort((a, b) => b.worth - a.worth);
	const starters: Athlete[] = [];
	const reserves: Athlete[] = [];
	const positions = new Set(club.squad.map(({ position }) => position));
	for (const position of positions) {
		const here = ranked.filter(({ athlete }) => athlete.position === position);
		// A team too short of fit players calls on the others.
		const able = [
			...here.filter(({ absence }) => !absence),
			...here.filter(({ absence }) => absence),
		].map(({ athlete }) => athlete);
		const first = places[position] ?? 0;
		starters.push(...able.slice(0, first));
		reserves.push(...able.slice(first, first + (bench[position] ?? 0)));
	}
	const named = new Set([...starters, ...reserves]);
	const entry = (selection: Selection) => (athlete: Athlete) => ({
		athlete,
		selection,
	});
	const missing: Entry[] = ranked.flatMap(({ athlete, absence }) =>
		absence && !named.has(athlete) ? [{ athlete, selection: absence }] : [],
	);
	return {
		teamId: club.id,
		strength: club.strength,
		starters,
		bench: reserves,
		entries: [
			...starters.map(entry("confirmed")),
			...reserves.map(entry("bench")),
			...missing,
		],
	};
}

/** Picks one of a list, each with the chance that `weight` gives it. */
export function weighted<T>(
	random: Random,
	list: readonly T[],
	weight: (item: T) => number,
): T {
	const total = list.reduce((sum, item) => sum + weight(item), 0);
	let rest = random.next() * total;
	for (const item of list) {
		rest -= weight(item);
		if (rest < 0) return item;
	}
	return random.pick(list);
}

/** How often something happens that happens `mean` times on average. */
export function often(random: Random, mean: number): number {
	const limit = Math.exp(-mean);
	let times = 0;
	for (let chance = random.next(); chance > limit; chance *= random.next()) {
		times++;
	}
	return times;
}
