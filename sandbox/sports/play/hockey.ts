/*
 * Plays out an ice hockey match in advance, with an extra period if it is level after three. Goals
 * and penalties are first drawn into plain lists, because the score decides how long the `Duel`
 * has to be; only then is it built and filled from them. Saves, hits and the goalkeepers' awards
 * follow, and `settle` turns time elapsed into time on the ice. Scorers and helpers come from the
 * starters, whatever the minute.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import type { Athlete } from "./script";
import {
	type Club,
	type Occasion,
	often,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = { goalkeeper: 2, defender: 8, forward: 13 };

/**
 * The whole rotation of 18 skaters counts as starting, not just those on the ice at once; `settle`
 * cuts their time down to a share.
 */
const six: Places = { goalkeeper: 1, defender: 6, forward: 12 };
const bench: Places = { goalkeeper: 1 };

type Count = [Athlete, string, number?];
/**
 * A prefix to the names of goals and assists: "power_play_" makes "power_play_goal" and
 * "power_play_assist".
 */
type Strength = "" | "power_play_" | "box_play_";

const skilled = (athlete: Athlete) =>
	(athlete.position === "forward" ? 2 : 1) * Math.exp(athlete.skill * 0.5);

/** Three periods; a level score is settled by the first goal after them. */
export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, six, bench),
		select(away, occasion, six, bench),
	];
	const goals: { side: 0 | 1; minute: number; strength: Strength }[] = [];
	const penalties: { athlete: Athlete; minute: number; length: number }[] = [];
	const minute = () => 0.5 + random.next() * 59;
	for (const index of [0, 1] as const) {
		const side = sides[index];
		const other = index ? 0 : 1;
		// With a side 0.2 stronger than its opponent, the mean is 2.3 × 1.2 = 2.76 goals at home,
		// against 2 × 0.8 = 1.6 for the visitors.
		const edge = 1 + side.strength - sides[other].strength;
		for (
			let times = often(random, (index ? 2 : 2.3) * edge);
			times > 0;
			times--
		) {
			goals.push({ side: index, minute: minute(), strength: "" });
		}
		for (let times = often(random, 3.5); times > 0; times--) {
			// No later than 57, so that a goal during the penalty, at most 1.9 minutes on, still
			// falls within the 60 minutes.
			const start = Math.min(minute(), 57);
			const athlete = random.pick(skaters(side));
			const length = random.pick([2, 2, 2, 2, 2, 4, 5]);
			penalties.push({ athlete, minute: start, length });
			// The other team has one more on the ice.
			if (random.chance(0.2)) {
				// Between 0.2 and 1.9 minutes into the penalty, hence before even the shortest one
				// of 2 minutes is over.
				const soon = start + 0.2 + random.next() * 1.7;
				goals.push({ side: other, minute: soon, strength: "power_play_" });
			} else if (random.chance(0.03)) {
				goals.push({ side: index, minute: start + 1, strength: "box_play_" });
			}
		}
	}
	// Counted before the deciding goal is added: these are the goals of the three regular periods.
	const [first = 0, second = 0] = [0, 1].map(
		(index) => goals.filter(({ side }) => side === index).length,
	);
	const overtime = first === second;
	const decision = 60.5 + random.next() * 4;
	if (overtime) {
		const side = random.chance(0.5) ? 0 : 1;
		goals.push({ side, minute: decision, strength: "" });
	}

	// The fourth period ends 0.01 minutes after the deciding goal: with a decision at 62.3 it
	// lasts 2.31 minutes, just enough to contain it.
	const duel = new Duel(sides, {
		periods: overtime ? [20, 20, 20, decision - 60 + 0.01] : [20, 20, 20],
		pause: 15,
	});
	for (const { side, minute, strength } of goals) {
		goal(duel, side, minute, strength, random);
	}
	for (const { athlete, minute, length } of penalties) {
		duel.happens(minute, {
			counts: [[athlete, `penalty${length}`]],
			event: { mainType: "penalty", subType: length, athlete },
		});
	}
	// `first` lacks the overtime goal, which is the last in `goals` as it was pushed last; sorting
	// the list would break this. At 2-2 a home goal gives 3 > 2, an away goal leaves 2 > 2, which
	// is false.
	const won = first + (goals.at(-1)?.side === 0 && overtime ? 1 : 0) > second;
	for (const [index, side] of sides.entries()) {
		const other = sides[1 - index] as Side;
		const conceded = goals.filter((goal) => goal.side !== index).length;
		const keeper = side.starters.find(
			({ position }) => position === "goalkeeper",
		) as Athlete;
		work(duel, side, other, keeper, random);
		if (!conceded) award(duel, keeper, "clean_sheet");
		// True for the winning side alone: index 0 if home has won, index 1 if not.
		if (won === (index === 0)) {
			award(duel, keeper, overtime ? "overtime_victory" : "team_victory");
		}
	}
	duel.settle = (line) => {
		const { athlete, stats } = line;
		// Skaters take turns, the goalkeeper stays.
		const keeper = athlete.position === "goalkeeper";
		// Over 60 minutes a defender of skill 0 gets 0.33 × 3600 = 1188 seconds, a forward 900,
		// which is exactly enough for `playtime15`.
		const usual = athlete.position === "defender" ? 0.33 : 0.25;
		const share = keeper ? 1 : usual * Math.exp(athlete.skill * 0.12);
		stats.seconds_played = Math.round(line.minutes * 60 * share);
		// Replaces the elapsed minutes with those on the ice, so the seconds must be worked out
		// first; a second pass over the same line would shrink a skater's time again.
		line.minutes = Math.ceil(stats.seconds_played / 60);
		stats.shirt = athlete.shirt;
		stats.sport = "hockey";
		if (keeper) return;
		stats.playtime1 = 1;
		if (stats.seconds_played >= 15 * 60) stats.playtime15 = 1;
	};
	return duel;
}

const skaters = (side: Side): Athlete[] =>
	side.starters.filter(({ position }) => position !== "goalkeeper");

function goal(
	duel: Duel,
	index: 0 | 1,
	minute: number,
	strength: Strength,
	random: Random,
): void {
	const side = duel.sides[index];
	const other = duel.sides[index ? 0 : 1];
	const scorer = weighted(random, skaters(side), skilled);
	// None, one or two helpers, with two in half of the cases, and the scorer is not among them.
	const helpers = random
		.shuffle(skaters(side).filter((athlete) => athlete !== scorer))
		.slice(0, random.pick([0, 1, 2, 2]));
	const keeper = other.starters.find(
		({ position }) => position === "goalkeeper",
	) as Athlete;
	const counts: Count[] = [
		[scorer, `${strength}goal`],
		[scorer, "shot"],
		[keeper, "conceded_goal"],
	];
	// Goals on the power play leave the plus-minus alone; those scored while short of a player do
	// count.
	if (strength !== "power_play_") {
		// Five of each team are on the ice, the scorer and his helpers among them.
		const with5 = [scorer, ...helpers, ...random.shuffle(skaters(side))];
		// The set drops repeats but keeps the order, so scorer and helpers stay in front and
		// shuffled teammates fill up to five.
		for (const athlete of [...new Set(with5)].slice(0, 5)) {
			counts.push([athlete, "plus_minus"]);
		}
		for (const athlete of random.shuffle(skaters(other)).slice(0, 5)) {
			counts.push([athlete, "plus_minus", -1]);
		}
	}
	duel.happens(minute, {
		score: index ? [0, 1] : [1, 0],
		counts,
		event: { mainType: `${strength}goal`, athlete: scorer },
	});
	for (const athlete of helpers) {
		duel.happens(minute, {
			counts: [[athlete, `${strength}assist`]],
			event: { mainType: `${strength}assist`, athlete },
		});
	}
}

/** Shots that the other goalkeeper holds, and hits. */
function work(
	duel: Duel,
	side: Side,
	other: Side,
	keeper: Athlete,
	random: Random,
): void {
	// These shots come on top of the goals, for which `goal` counts a shot itself. `keeper`
	// belongs to `side`, the shooters to `other`.
	for (let shots = random.whole(18, 32); shots > 0; shots--) {
		const athlete = weighted(random, skaters(other), skilled);
		duel.happens(0.5 + random.next() * 59, {
			counts: [
				[athlete, "shot"],
				[keeper, "keeper_save"],
			],
		});
	}
	for (const athlete of skaters(side)) {
		duel.grows(athlete, "hit", often(random, 1.1));
	}
}

/** What the goalkeeper earns when the match is over. */
function award(duel: Duel, athlete: Athlete, name: string): void {
	// Counted under its own name, but told as a "team_victory" with subtype 1.
	const overtime = name === "overtime_victory";
	duel.happens(duel.minutes, {
		counts: [[athlete, name]],
		event: {
			mainType: overtime ? "team_victory" : name,
			subType: overtime ? 1 : 0,
			athlete,
		},
	});
}
