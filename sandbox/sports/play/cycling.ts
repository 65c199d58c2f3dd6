/*
 * Works out cycling races before they are watched, either a tour of stages or a single day for
 * nations. A tour plays its stages in order while it is built: each one ranks the riders, adds
 * lost minutes and points to sums kept on the tour, and then reads the holders of the shirts from
 * those sums. Sprints and climbs become parts of their own beside the stage and feed the same
 * sums. The results end up in Race scripts, with stats for the runners and events to tell.
 */
import type { PositionName, SportName } from "../../../kelvane-rules";
import type { Random } from "../../frame/random";
import { known, placed, Race, type Runner, ranking, type Told } from "./race";
import type { Athlete, Details, Stats } from "./script";
import type { Places } from "./selection";

export const squad: Places = {
	manager: 1,
	captain: 1,
	tempo: 1,
	youth: 1,
	climber: 1,
	sprinter: 1,
	support: 3,
};
export const nation: Places = { player: 8 };

type Profile = "flat" | "hilly" | "mountain" | "trial";

/** Who is good at what. */
const strengths: Record<Profile, Places> = {
	flat: { sprinter: 2.5, youth: 0.5, support: -0.5, climber: -0.5 },
	hilly: { captain: 1.2, youth: 0.8, climber: 0.6, tempo: 0.5 },
	mountain: { climber: 2.2, captain: 2, youth: 0.7, sprinter: -2 },
	trial: { tempo: 2.5, captain: 1.2, sprinter: -0.5 },
};

/** Kilometres an hour, and minutes lost with each place. */
const pace: Record<Profile, { speed: number; gap: number }> = {
	flat: { speed: 44, gap: 0.01 },
	hilly: { speed: 41, gap: 0.08 },
	mountain: { speed: 36, gap: 0.25 },
	trial: { speed: 48, gap: 0.05 },
};

/** The climbs of a stage by category; 0 is beyond them. */
const climbs: Record<Profile, number[]> = {
	flat: [4],
	hilly: [3, 4, 2, 3],
	mountain: [1, 2, 0],
	trial: [],
};

const order: Profile[] = [
	"flat",
	"hilly",
	"flat",
	"mountain",
	"trial",
	"hilly",
	"mountain",
];

const SHIRTS = ["yellow", "green", "climber", "youth"] as const;

/** What stands for the shirts in an event's minute: no place is that high. */
const NO_PLACE = 100000;

/** How many riders cross a line inside a stage for points. */
const lines: Record<string, number> = {
	sprint: 15,
	climb0: 6,
	climb1: 6,
	climb2: 4,
	climb3: 2,
	climb4: 1,
};

/** A part of a stage, as a match of its own. */
export interface Part {
	/** Minutes after the start of the stage. */
	after: number;
	/**
	 * 0 for the stage itself, then 1 upwards for the sprint and the climbs in their order along
	 * the road.
	 */
	bout: number;
	details: Details;
	script: Race;
}

/** A tour of many stages, on which the shirts pass from rider to rider. */
export class Tour {
	/**
	 * One list for each stage: the stage itself comes first, then the parts inside it.
	 */
	readonly stages: Part[][] = [];
	readonly #riders: readonly Athlete[];
	readonly #managers: readonly Athlete[];
	/** Minutes lost so far, and points for the two other shirts. */
	readonly #lost = new Map<Athlete, number>();
	/**
	 * Fed by the sprints on the way and by the finish of all but mountain stages.
	 */
	readonly #sprints = new Map<Athlete, number>();
	readonly #climbs = new Map<Athlete, number>();

	constructor(
		field: readonly Athlete[],
		towns: readonly string[],
		stages: number,
		random: Random,
	) {
		this.#riders = field.filter(({ position }) => position !== "manager");
		this.#managers = field.filter(({ position }) => position === "manager");
		// The sums carry over from stage to stage, so the shirts come out right only if the stages
		// are played in order.
		for (let stage = 0; stage < stages; stage++) {
			const profile = order[stage % order.length] as Profile;
			const from = towns[stage % towns.length] ?? "";
			// The next stage starts where this one ends; with three towns the third stage runs
			// back to the first.
			const to = towns[(stage + 1) % towns.length] ?? "";
			this.stages.push(this.#stage(profile, from, to, random));
		}
	}

	#stage(profile: Profile, from: string, to: string, random: Random): Part[] {
		const distance =
			profile === "trial" ? random.whole(18, 40) : random.whole(145, 215);
		const { speed, gap } = pace[profile];
		const winner = (distance / speed) * 60;
		const strong = strengths[profile];
		const worth = ({ skill, position }: Athlete) =>
			skill + (strong[position] ?? 0);
		const finish = ranking(this.#riders, random, worth, 1);
		// Adds points to the sums, so it has to run before #shirts() reads them.
		const parts = this.#inside(profile, distance, speed, random);
		for (const [index, athlete] of finish.entries()) {
			// The winner loses nothing; in the mountains the rider in 21st place loses 20 * 0.25 =
			// 5 minutes.
			more(this.#lost, athlete, index * gap);
			// First place earns 45 points and fifteenth 3.
			if (profile !== "mountain" && index < 15) {
				more(this.#sprints, athlete, (15 - index) * 3);
			}
		}
		const ends = (index: number) => winner + index * gap;
		// The index is one past the last rider's, so this moment falls more than a minute after
		// everybody is in.
		const last = ends(finish.length) + 1;
		const result = new Map<Athlete, Stats>(
			finish.map((athlete, index) => [athlete, placed("cycling", index + 1)]),
		);
		const told: Told[] = finish.slice(0, 15).map((athlete, index) => ({
			minute: ends(index),
			mainType: `rank${index + 1}`,
			athlete,
			place: index + 1,
		}));
		const first = finish[0] as Athlete;
		for (const athlete of finish) {
			if (athlete.teamId === first.teamId && athlete !== first) {
				Object.assign(result.get(athlete) ?? {}, { team_victory: 1 });
			}
		}
		// The shirts already include this stage. The aggressive rider is picked from 21st place
		// down, so the field has to hold more than twenty riders.
		const awards = new Map<string, Athlete>([
			...this.#shirts(),
			["aggressive", random.pick(finish.slice(20))],
		]);
		let place = NO_PLACE;
		for (const [mainType, athlete] of awards) {
			// Writes into the object kept in result, which goes on to the runners below, so one
			// rider can hold several awards at once.
			Object.assign(result.get(athlete) ?? {}, { [mainType]: 1 });
			told.push({ minute: last, mainType, athlete, place: place++ });
		}
		const runners = finish.map(
			(athlete, index): Runner => ({
				athlete,
				starts: 0,
				ends: ends(index),
				stats: known([ends(index), result.get(athlete) ?? {}]),
			}),
		);
		// A set keeps the order of first appearance, so teams rank by their best rider: finishers
		// from teams A, B, A, C place the managers of A, B and C first, second and third.
		const teams = [...new Set(finish.map(({ teamId }) => teamId))];
		for (const athlete of this.#managers) {
			const stats = placed("cycling", teams.indexOf(athlete.teamId) + 1);
			runners.push({
				athlete,
				starts: 0,
				ends: last,
				stats: known([last, stats]),
			});
		}
		const stage: Part = {
			after: 0,
			bout: 0,
			details: {
				name: `${from} / ${to}`,
				startLocation: from,
				endLocation: to,
				distance,
			},
			script: new Race(last + 1, runners, told),
		};
		return [stage, ...parts];
	}

	/** The sprint and the climbs on the way. */
	#inside(
		profile: Profile,
		distance: number,
		speed: number,
		random: Random,
	): Part[] {
		if (profile === "trial") return [];
		const passes = [
			...climbs[profile].map((difficulty) => ({
				difficulty,
				kind: `climb${difficulty}`,
			})),
			{ difficulty: undefined, kind: "sprint" },
		];
		// The passes are shuffled and then spread evenly: five of them over 180 km lie at 30, 60,
		// 90, 120 and 150 km.
		return random.shuffle(passes).map(({ kind, difficulty }, index) => {
			const finishLine = Math.round(
				(distance * (index + 1)) / (passes.length + 1),
			);
			// Compared with undefined because a climb of difficulty 0 is still a climb.
			const climb = difficulty !== undefined;
			const good: PositionName = climb ? "climber" : "sprinter";
			const first = ranking(
				this.#riders,
				random,
				({ skill, position }) => skill + (position === good ? 1.5 : 0),
			).slice(0, lines[kind]);
			for (const [index, athlete] of first.entries()) {
				// The last rider who counts gets 1 point: a climb2 gives 4, 3, 2 and 1.
				const points = (lines[kind] ?? 0) - index;
				more(climb ? this.#climbs : this.#sprints, athlete, points);
			}
			const ladder = `${kind}_rank`;
			return {
				after: (finishLine / speed) * 60,
				bout: index + 1,
				details: {
					matchType: climb ? "climb" : "sprint",
					finishLine,
					// A climb beyond the categories has none.
					...(difficulty ? { difficulty } : {}),
				},
				script: new Race(
					3,
					first.map((athlete, index) => ({
						athlete,
						ends: 1,
						stats: known([
							1,
							{ rank: index + 1, [`${ladder}${index + 1}`]: 1 },
						]),
					})),
					first.map((athlete, index) => ({
						minute: 1,
						mainType: `${ladder}${index + 1}`,
						athlete,
						place: index + 1,
					})),
				),
			};
		});
	}

	/** Who wears what after the stage. */
	#shirts(): [string, Athlete][] {
		// At least one youth has to ride, as best() throws on an empty list.
		const young = this.#riders.filter(({ position }) => position === "youth");
		// Negated because best() looks for the highest value, while the fewest minutes lost should
		// lead.
		const ahead = (athlete: Athlete) => -(this.#lost.get(athlete) ?? 0);
		const leaders = {
			yellow: best(this.#riders, ahead),
			green: best(this.#riders, (athlete) => this.#sprints.get(athlete) ?? 0),
			climber: best(this.#riders, (athlete) => this.#climbs.get(athlete) ?? 0),
			youth: best(young, ahead),
		};
		return SHIRTS.map((shirt) => [`${shirt}_shirt`, leaders[shirt]]);
	}
}

/** A race of one day, for nations. */
export function oneDay(
	field: readonly Athlete[],
	distance: number,
	random: Random,
): Race {
	const sport: SportName = "cycling_vm";
	const finish = ranking(field, random);
	const winner = (distance / 42) * 60;
	const runners = finish.map((athlete, index): Runner => {
		// Over 210 km the winner needs 300 minutes, and the eleventh rider arrives at 300.6.
		const ends = winner + index * 0.06;
		const stats = placed(sport, index + 1);
		// The test of the index leaves out the winner himself, so the count goes to his teammates
		// alone.
		if (index && athlete.teamId === finish[0]?.teamId) stats.team_victory = 1;
		return { athlete, starts: 0, ends, stats: known([ends, stats]) };
	});
	return new Race(
		winner + finish.length * 0.06 + 1,
		runners,
		finish.slice(0, 10).map((athlete, index) => ({
			minute: winner + index * 0.06,
			mainType: `rank${index + 1}`,
			athlete,
			place: index + 1,
		})),
	);
}

function more(sums: Map<Athlete, number>, athlete: Athlete, by: number): void {
	sums.set(athlete, (sums.get(athlete) ?? 0) + by);
}

/**
 * On equal worth the athlete who stands earlier in the list is kept.
 */
const best = (
	athletes: readonly Athlete[],
	worth: (athlete: Athlete) => number,
): Athlete =>
	athletes.reduce((first, other) =>
		worth(other) > worth(first) ? other : first,
	);
