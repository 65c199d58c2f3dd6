import { HOUR } from "../../frame/clock";
import { Random } from "../../frame/random";
import type { Duel } from "../play/duel";
import type { Details, Script } from "../play/script";
import type { Club, Occasion } from "../play/selection";

/** A match of the season's calendar. */
export interface Fixture {
	round: number;
	start: number;
	teamIds: readonly number[];
	/** When the teams are known, for matches whose teams others decide. */
	knownFrom?: number;
	bout?: number;
	details?: Details;
	/** How it will go: worked out afresh, and alike, at each call. */
	script(): Script;
}

/** A season as its calendar is made. */
export interface Setting {
	season: number;
	rounds: number;
	clubs: readonly Club[];
	/** The first moment of a round. */
	opening(round: number): number;
}

export type Calendar = (setting: Setting) => Fixture[];

type Play = (
	clubs: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
) => Duel;

export function once<T>(make: () => T): () => T {
	let made: { value: T } | undefined;
	return () => {
		made ??= { value: make() };
		return made.value;
	};
}

/** Each follows from its match's name: putting the data back needs no new ones. */
const scripts = new Map<string, Duel>();

/** A match of two clubs. */
export function duel(
	{ season }: Setting,
	play: Play,
	clubs: readonly [Club, Club],
	round: number,
	start: number,
	more: Pick<Fixture, "bout" | "details">,
): Fixture {
	const teamIds = clubs.map(({ id }) => id);
	const name = `match ${season} ${round} ${teamIds}`;
	return {
		round,
		start,
		teamIds,
		...more,
		script: () => {
			const script =
				scripts.get(name) ?? play(clubs, { season, round }, new Random(name));
			scripts.set(name, script);
			return script;
		},
	};
}

interface Extra extends Pick<Fixture, "bout" | "details"> {
	meeting?: number;
}

/**
 * Everybody meets everybody, at home and away by turns. `slots` are the hours after the
 * round's opening at which its matches start. The first two clubs meet in the round
 * `meeting`; in the one before the first club plays in the first of the slots.
 */
export const league =
	(
		play: Play,
		slots: readonly number[],
		{ meeting = 1, ...more }: Extra = {},
	): Calendar =>
	(setting) => {
		const hours = slots.toSorted((a, b) => a - b);
		const last = new Map<Club, number>();
		const since = ([home, away]: readonly [Club, Club]) =>
			Math.max(last.get(home) ?? 0, last.get(away) ?? 0);
		return pairings(setting.clubs, setting.rounds, meeting).flatMap(
			(pairs, index) => {
				const round = index + 1;
				// Whoever played early in the last round plays early in this one.
				const order = pairs.toSorted((a, b) => since(a) - since(b));
				const [first] = pairs;
				if (first && round === meeting - 1) {
					order.splice(order.indexOf(first), 1);
					order.splice(hours.indexOf(slots[0] ?? 0), 0, first);
				}
				return order.map((pair, match) => {
					const start = setting.opening(round) + (hours[match] ?? 0) * HOUR;
					for (const club of pair) last.set(club, start);
					return duel(setting, play, pair, round, start, more);
				});
			},
		);
	};

function pairings(
	clubs: readonly Club[],
	rounds: number,
	meeting: number,
): [Club, Club][][] {
	const [fixed, ...others] = clubs as [Club, ...Club[]];
	const size = others.length;
	const at = (place: number) =>
		others[(place - (meeting - 1) + 2 * size * rounds) % size] as Club;
	return Array.from({ length: rounds }, (_, round) => {
		// In the second half of the season the same pairs meet at the other's.
		const swapped =
			Math.floor(round / size) !== Math.floor((meeting - 1) / size);
		const pairs: [Club, Club][] = [[fixed, at(round)]];
		if ((round - (meeting - 1)) % 2) pairs[0]?.reverse();
		for (let step = 1; step <= (size - 1) / 2; step++) {
			const pair: [Club, Club] = [at(round + step), at(round - step + size)];
			if (step % 2) pair.reverse();
			pairs.push(pair);
		}
		return swapped ? pairs.map(([one, two]) => [two, one]) : pairs;
	});
}

/** Two leagues that share their rounds, such as men's and women's. */
export const side =
	(...calendars: Calendar[]): Calendar =>
	(setting) => {
		const size = setting.clubs.length / calendars.length;
		return calendars.flatMap((calendar, index) =>
			calendar({
				...setting,
				clubs: setting.clubs.slice(index * size, (index + 1) * size),
			}),
		);
	};
