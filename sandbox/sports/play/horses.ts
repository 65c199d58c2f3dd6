/*
 * Runs a day of six heats as a single `Race`, with the horses, riders and trainers as its runners.
 * Each heat ranks its horses by skill and luck, draws a rider for every one and finds the trainer
 * by team. The result of a horse is also noted for those two people, whose figures are the sum of
 * their finished heats.
 */
import type { Random } from "../../frame/random";
import { Race, type Runner, ranking, type Told } from "./race";
import { type Athlete, add, type Stats } from "./script";
import type { Places } from "./selection";

/** A stable: its horses by class, two riders and the trainer. */
export const squad: Places = {
	elite: 1,
	v75: 2,
	age3: 1,
	age4: 1,
	coldblood: 1,
	rider: 2,
	coach: 1,
};

/** The class that runs in each heat. */
export const heats = [
	"coldblood",
	"age3",
	"v75",
	"age4",
	"v75",
	"elite",
] as const;

const MINUTES_A_HEAT = 30;

/** By place; whole shares of the people who earn a fraction. */
const prizes = [50000, 25000, 15000, 10000, 7500, 5000, 2500];

/** The number by which the racing data know a horse or a person. */
export const racingId = (athlete: Athlete): number => 90000 + athlete.id;

/** A day at the races. */
export function day(field: readonly Athlete[], random: Random): Race {
	const horses = field.filter(
		({ position }) => position !== "rider" && position !== "coach",
	);
	const riders = field.filter(({ position }) => position === "rider");
	const coaches = field.filter(({ position }) => position === "coach");
	const people = new Map<Athlete, [minute: number, stats: Stats][]>(
		[...riders, ...coaches].map((athlete) => [athlete, []]),
	);
	const runners: Runner[] = [];
	const told: Told[] = [];
	for (const [heat, horseClass] of heats.entries()) {
		const before = heats.slice(0, heat).includes(horseClass);
		// In the first v75 heat `before` is false and takes the horses whose predecessor in the
		// list is of another class; the second takes those right behind a v75 horse. This needs
		// the pair of a stable to be neighbours in `field`, with another class between two
		// stables.
		const running = horses.filter(
			(horse, index) =>
				horse.position === horseClass &&
				// Two heats share the largest class: a horse of each stable in either.
				(horseClass !== "v75" ||
					(horses[index - 1]?.position === "v75") === before),
		);
		const lanes = random.shuffle(running);
		const saddled = random.shuffle(riders);
		const ends = heat * MINUTES_A_HEAT + 4;
		for (const [index, athlete] of ranking(running, random).entries()) {
			const lane = lanes.indexOf(athlete) + 1;
			// Lanes count from 1, so `saddled[0]` sits out. There must be more riders than horses
			// in the heat, which two riders to a stable provide.
			const rider = saddled[lane] as Athlete;
			const coach = coaches.find(
				({ teamId }) => teamId === athlete.teamId,
			) as Athlete;
			const result = finish(index + 1, horseClass === "elite", random);
			for (const person of [rider, coach])
				people.get(person)?.push([ends, result]);
			// A disqualified horse leaves its place empty: if the second is out, the third remains
			// third.
			if (index < 3 && !result.disqualified) {
				const place = index + 1;
				told.push({ minute: ends, mainType: `rank${place}`, athlete, place });
			}
			runners.push({
				athlete,
				entry: {
					batch: heat + 1,
					stats: {
						lane,
						rider_dravo: racingId(rider),
						trainer_dravo: racingId(coach),
					},
				},
				starts: heat * MINUTES_A_HEAT,
				ends,
				// Nothing is known until the heat ends. The time grows by 0.2 a place: the winner
				// has 1:11.5, the fourth 1:12.1.
				stats: (minute) =>
					minute < ends
						? {}
						: { ...result, km_time: `1:${(11.5 + index * 0.2).toFixed(1)}` },
			});
		}
	}
	const minutes = heats.length * MINUTES_A_HEAT;
	for (const [athlete, results] of people) {
		runners.push({
			athlete,
			starts: 0,
			ends: minutes,
			stats: (minute) => {
				const sum: Stats = {};
				for (const [ends, result] of results) {
					// Heats still to finish are left out. A rider who wins the first heat and
					// comes third in the second has 50000 at minute 20 and 65000 from minute 34.
					if (ends > minute) continue;
					for (const [name, times] of Object.entries(result)) {
						// Places are skipped because adding them up would mean nothing; counts and
						// prize money can be summed.
						if (name !== "rank") add(sum, name, Number(times));
					}
				}
				return sum;
			},
		});
	}
	return new Race(minutes, runners, told);
}

/**
 * Disqualification excludes everything else. Second place in a major heat gives `rank` 2,
 * `finished_major`, `rank2_major` and 25000; from the eighth place on there is no prize.
 */
function finish(place: number, major: boolean, random: Random): Stats {
	if (random.chance(0.05)) return { disqualified: 1 };
	const ending = major ? "_major" : "";
	const stats: Stats = { rank: place, [`finished${ending}`]: 1 };
	if (place <= 3) stats[`rank${place}${ending}`] = 1;
	const prize = prizes[place - 1];
	if (prize) stats.prize_money = prize;
	if (random.chance(0.06)) stats.gallop = 1;
	return stats;
}
