import { HOUR, MINUTE } from "../../frame/clock";
import type { Random } from "../../frame/random";
import { Race, type Runner } from "./race";
import { type Athlete, add, type Stats } from "./script";
import type { Places } from "./selection";

export const squad: Places = { player: 6 };

export const ROUNDS = 4;
/** The rounds follow each other day by day. */
const DAY_MINUTES = (24 * HOUR) / MINUTE;

const HOLES = 18;
const PAR = 72;
const MINUTES_A_HOLE = 13;
/** From the first tee of a day to its last putt, with a margin. */
const DAY_LENGTH = 8 * 60;

const scores: Record<string, number> = {
	eagle: -2,
	birdie: -1,
	par: 0,
	bogey: 1,
	double_bogey: 2,
};

/** Chances at a hole, beside the score. */
const shots: Record<string, number> = {
	fairway: 0.6,
	missed_gir: 0.3,
	bunker: 0.1,
	sandy: 0.03,
	put15: 0.05,
	put25: 0.02,
	missed_put: 0.05,
	three_put: 0.025,
	water: 0.012,
	out_of_bounds: 0.004,
};

/** A golfer's way round the course. */
interface Card {
	tee: number;
	/** What counted at each hole. */
	holes: string[][];
	/** Strokes over par after so many holes. */
	over: number[];
}

const holesAt = ({ tee }: Card, minute: number): number =>
	Math.min(HOLES, Math.max(0, Math.floor((minute - tee) / MINUTES_A_HOLE)));

const overAt = (card: Card, minute: number): number =>
	card.over[holesAt(card, minute)] ?? 0;

const strokesAt = (card: Card, minute: number): number =>
	(holesAt(card, minute) * PAR) / HOLES + overAt(card, minute);

/** Keeps the latest result: all golfers are asked about one minute before the next one comes. */
function latest<T>(work: (minute: number) => T): (minute: number) => T {
	let known: { minute: number; result: T } | undefined;
	return (minute) => {
		if (known?.minute !== minute) known = { minute, result: work(minute) };
		return known.result;
	};
}

/** A week's event: four rounds, the last two for the better half. */
export class Week {
	readonly #rounds: Map<Athlete, Card>[] = [];
	readonly #field: readonly Athlete[];
	readonly #major: boolean;

	constructor(field: readonly Athlete[], major: boolean, random: Random) {
		this.#field = field;
		this.#major = major;
		let left = field;
		for (let round = 1; round <= ROUNDS; round++) {
			this.#rounds.push(
				new Map(
					random
						.shuffle(left)
						.map((athlete, index) => [
							athlete,
							card(athlete, Math.floor(index / 3) * 11, random),
						]),
				),
			);
			if (round === 2) left = this.#after(2).slice(0, field.length / 2 + 5);
		}
	}

	/** One day, from 1. */
	round(number: number): Race {
		const cards = [...(this.#rounds[number - 1] ?? [])];
		const scores = latest((minute) =>
			cards
				.filter(([, card]) => minute >= card.tee)
				.map(([, card]) => overAt(card, minute)),
		);
		const runners = cards.map(([athlete, card]): Runner => {
			const { holes, tee } = card;
			const ends = tee + HOLES * MINUTES_A_HOLE;
			return {
				athlete,
				starts: tee,
				ends,
				stats: (minute) => {
					const played = holesAt(card, minute);
					if (!played) return {};
					const stats: Stats = {};
					for (const name of holes.slice(0, played).flat()) add(stats, name, 1);
					const own = overAt(card, minute);
					const better = scores(minute).filter((over) => over < own);
					stats.stroke = strokesAt(card, minute);
					stats.rank = better.length + 1;
					if (minute < ends) return stats;
					if (stats.stroke < 65) stats.under65 = 1;
					else if (stats.stroke < 70) stats.under70 = 1;
					return stats;
				},
			};
		});
		const minutes = Math.max(...runners.map(({ ends }) => ends)) + 5;
		return new Race(minutes, runners);
	}

	/** The week as a whole, whose places earn points of their own: those of the moment while it lasts. */
	whole(): Race {
		const minutes = (ROUNDS - 1) * DAY_MINUTES + DAY_LENGTH;
		const standing = latest((minute) => places(this.#standing(minute)));
		const evenings = [1, 2].map((round) => places(this.#after(round)));
		const runners = this.#field.map((athlete): Runner => {
			const isThrough = this.#rounds[2]?.has(athlete);
			return {
				athlete,
				starts: 0,
				ends: minutes,
				stats: (minute): Stats => {
					const day = Math.floor(minute / DAY_MINUTES);
					const bouts = this.#rounds
						.map((round, index) => {
							const card = round.get(athlete);
							return card ? strokesAt(card, minute - index * DAY_MINUTES) : 0;
						})
						.filter(Boolean);
					if (!bouts.length) return {};
					const stroke = bouts.reduce((sum, strokes) => sum + strokes, 0);
					const isCut = minute >= DAY_MINUTES + DAY_LENGTH;
					if (isCut && !isThrough) return { bouts, stroke, missed_cut: 1 };
					const place = standing(minute).get(athlete) ?? 0;
					// Since the evening before; from the cut on since then.
					const before = evenings[Math.min(day, 2) - 1]?.get(athlete) ?? place;
					const risen = before - place;
					return {
						bouts,
						stroke,
						rank: place,
						rank_diff: risen,
						...(place <= 3 && { [`rank${place}`]: 1 }),
						...(place <= 10 && { top10: 1 }),
						...(isCut && this.#earned(risen)),
					};
				},
			};
		});
		return new Race(minutes, runners);
	}

	/** What only those who have made the cut get. */
	#earned(risen: number): Stats {
		return {
			made_cut: 1,
			...(risen >= 20 ? { up20: 1 } : risen >= 10 && { up10: 1 }),
			...(this.#major && { major_league: 1 }),
		};
	}

	/** The best first, by their strokes over par at a minute of the week. */
	#standing(minute: number): Athlete[] {
		const begun = this.#rounds.slice(0, Math.floor(minute / DAY_MINUTES) + 1);
		const over = new Map(
			this.#field.map((athlete) => [
				athlete,
				begun.reduce((sum, round, index) => {
					const card = round.get(athlete);
					// Whoever missed the cut stands behind all others.
					return (
						sum + (card ? overAt(card, minute - index * DAY_MINUTES) : PAR)
					);
				}, 0),
			]),
		);
		return this.#field.toSorted(
			(a, b) => (over.get(a) ?? 0) - (over.get(b) ?? 0),
		);
	}

	/** In the evening of a round. */
	#after(round: number): Athlete[] {
		return this.#standing((round - 1) * DAY_MINUTES + DAY_LENGTH);
	}
}

const places = (standing: readonly Athlete[]): ReadonlyMap<Athlete, number> =>
	new Map(standing.map((athlete, index) => [athlete, index + 1]));

function card(athlete: Athlete, tee: number, random: Random): Card {
	const holes: string[][] = [];
	const over = [0];
	let last = "";
	for (let hole = 1; hole <= HOLES; hole++) {
		const score = result(athlete, random);
		over.push((over.at(-1) ?? 0) + (scores[score] ?? 0));
		const names = [score];
		if (score === "birdie" && last === "birdie") names.push("birdie_birdie");
		last = score;
		for (const name in shots) {
			if (random.chance(shots[name] ?? 0)) names.push(name);
		}
		holes.push(names);
	}
	return { tee, holes, over };
}

function result(athlete: Athlete, random: Random): string {
	const luck = random.next() - athlete.skill * 0.02;
	if (luck < 0.004) return "eagle";
	if (luck < 0.19) return "birdie";
	if (luck < 0.82) return "par";
	return luck < 0.97 ? "bogey" : "double_bogey";
}
