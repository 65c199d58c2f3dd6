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
	strokes: number;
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
			if (round === 2) left = this.#standing(2).slice(0, field.length / 2 + 5);
		}
	}

	/** One day, from 1. */
	round(number: number): Race {
		const cards = [...(this.#rounds[number - 1] ?? [])];
		const runners = cards.map(([athlete, { tee, holes, strokes }]): Runner => {
			const ends = tee + HOLES * MINUTES_A_HOLE;
			const order = cards.filter(([, other]) => other.strokes < strokes);
			return {
				athlete,
				starts: tee,
				ends,
				stats: (minute) => {
					const played = Math.floor((minute - tee) / MINUTES_A_HOLE);
					const stats: Stats = {};
					for (const name of holes.slice(0, played).flat()) add(stats, name, 1);
					if (minute < ends) return stats;
					if (strokes < 65) stats.under65 = 1;
					else if (strokes < 70) stats.under70 = 1;
					return { ...stats, stroke: strokes, rank: order.length + 1 };
				},
			};
		});
		const minutes = Math.max(...runners.map(({ ends }) => ends)) + 5;
		return new Race(minutes, runners);
	}

	/** The week as a whole, whose places earn points of their own. */
	whole(): Race {
		const minutes = (ROUNDS - 1) * DAY_MINUTES + 8 * 60;
		const final = this.#standing(ROUNDS);
		const middle = this.#standing(2);
		const through = new Set(this.#rounds[2]?.keys());
		const runners = this.#field.map((athlete): Runner => {
			const place = final.indexOf(athlete) + 1;
			const risen = middle.indexOf(athlete) + 1 - place;
			const result: Stats = through.has(athlete)
				? { rank: place, rank_diff: risen, made_cut: 1 }
				: { missed_cut: 1 };
			if (through.has(athlete)) {
				if (place <= 3) result[`rank${place}`] = 1;
				if (place <= 10) result.top10 = 1;
				if (risen >= 20) result.up20 = 1;
				else if (risen >= 10) result.up10 = 1;
				if (this.#major) result.major_league = 1;
			}
			return {
				athlete,
				starts: 0,
				ends: minutes,
				stats: (minute) => {
					const days = Math.floor(
						(minute + DAY_MINUTES - 8 * 60) / DAY_MINUTES,
					);
					const bouts = this.#rounds
						.slice(0, days)
						.flatMap((round) => round.get(athlete)?.strokes ?? []);
					if (!bouts.length) return {};
					const stroke = bouts.reduce((sum, strokes) => sum + strokes, 0);
					return { bouts, stroke, ...(minute < minutes ? {} : result) };
				},
			};
		});
		return new Race(minutes, runners);
	}

	#standing(rounds: number): Athlete[] {
		const strokes = (athlete: Athlete) =>
			this.#rounds
				.slice(0, rounds)
				.reduce(
					(sum, round) => sum + (round.get(athlete)?.strokes ?? 2 * PAR),
					0,
				);
		return [...this.#field].sort((a, b) => strokes(a) - strokes(b));
	}
}

function card(athlete: Athlete, tee: number, random: Random): Card {
	const holes: string[][] = [];
	let last = "";
	let strokes = PAR;
	for (let hole = 1; hole <= HOLES; hole++) {
		const score = result(athlete, random);
		strokes += scores[score] ?? 0;
		const names = [score];
		if (score === "birdie" && last === "birdie") names.push("birdie_birdie");
		last = score;
		for (const name in shots) {
			if (random.chance(shots[name] ?? 0)) names.push(name);
		}
		holes.push(names);
	}
	return { tee, holes, strokes };
}

function result(athlete: Athlete, random: Random): string {
	const luck = random.next() - athlete.skill * 0.02;
	if (luck < 0.004) return "eagle";
	if (luck < 0.19) return "birdie";
	if (luck < 0.82) return "par";
	return luck < 0.97 ? "bogey" : "double_bogey";
}
