/*
 * Invents a basketball match as a `Duel`. For each side it draws how often each kind of action
 * happens, then gives every action a minute and a player, weighted by position and skill. The
 * score is tallied alongside so that a tie can be broken before the duel is returned. Minutes and
 * double figures are left to the `settle` hook, as they depend on a player's finished line.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import { type Athlete, count } from "./script";
import {
	type Club,
	type Occasion,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = {
	guard_point: 3,
	guard_shooting: 3,
	forward_small: 3,
	forward_power: 2,
	center: 2,
};

const ten: Places = {
	guard_point: 2,
	guard_shooting: 2,
	forward_small: 2,
	forward_power: 2,
	center: 2,
};

const shares: Record<string, Places> = {
	threepoint_goal: {
		guard_point: 3,
		guard_shooting: 4,
		forward_small: 3,
		forward_power: 1,
		center: 0.3,
	},
	field_goal: {
		guard_point: 2,
		guard_shooting: 2.5,
		forward_small: 2.5,
		forward_power: 3,
		center: 3,
	},
	rebound: {
		guard_point: 1,
		guard_shooting: 1.2,
		forward_small: 2,
		forward_power: 3.5,
		center: 4.5,
	},
	assist: {
		guard_point: 5,
		guard_shooting: 2,
		forward_small: 1.5,
		forward_power: 1,
		center: 1,
	},
	block: {
		guard_point: 0.3,
		guard_shooting: 0.5,
		forward_small: 1,
		forward_power: 2,
		center: 4,
	},
};

/**
 * Also decides which names in `usual` are baskets and go through `score`; the others are merely
 * counted.
 */
const points: Record<string, number> = {
	threepoint_goal: 3,
	field_goal: 2,
	freethrow_goal: 1,
};

/** What a team does in a match on average. */
const usual: Record<string, number> = {
	threepoint_goal: 11,
	field_goal: 27,
	freethrow_goal: 15,
	rebound: 42,
	steal: 8,
	block: 4,
	turnover: 13,
};

export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, ten),
		select(away, occasion, ten),
	];
	const duel = new Duel(sides, { periods: [12, 12, 12, 12], pause: 6 });
	const scores = [0, 0];
	const score = (index: number, name: string, minute: number) => {
		const worth = points[name] ?? 0;
		scores[index] = (scores[index] ?? 0) + worth;
		const scorer = one(sides[index] as Side, name, random);
		const helper = one(sides[index] as Side, "assist", random);
		const helped =
			name !== "freethrow_goal" && helper !== scorer && random.chance(0.65);
		duel.happens(minute, {
			score: index ? [0, worth] : [worth, 0],
			counts: [
				[scorer, name],
				...(helped ? [[helper, "assist"] as [Athlete, string]] : []),
			],
		});
	};
	for (const [index, side] of sides.entries()) {
		// A strength of 0.1 lifts all averages by 3 percent, turnovers included.
		const edge = 1 + side.strength * 0.3;
		for (const [name, mean] of Object.entries(usual)) {
			const times = Math.round(random.normal(mean * edge, mean * 0.15));
			for (let left = Math.max(0, times); left > 0; left--) {
				// Falls between 0.2 and 47.8, which leaves 47.95 free for the deciding basket.
				const minute = 0.2 + random.next() * 47.6;
				if (name in points) score(index, name, minute);
				else
					duel.happens(minute, { counts: [[one(side, name, random), name]] });
			}
		}
	}
	// Nobody goes home level: the last throw decides.
	if (scores[0] === scores[1]) {
		score(random.whole(0, 1), "field_goal", 47.95);
	}
	duel.settle = (line) => {
		const { athlete, stats } = line;
		// Ten take turns in five places.
		const share = 0.5 + Math.max(-0.25, Math.min(0.25, athlete.skill * 0.1));
		// Skill moves the share between 0.25 and 0.75: of 48 minutes, a skill of 0 leaves 24 and a
		// skill of 2.5 or more leaves 36.
		line.minutes = Math.ceil(line.minutes * share);
		const thrown = Object.entries(points).reduce(
			(sum, [name, worth]) => sum + worth * count(stats, name),
			0,
		);
		// Counts the categories that reached ten: 12 points, 10 rebounds and 4 assists make two, a
		// double-double. A triple-double replaces the double-double instead of adding to it.
		const tens = [
			thrown,
			...["rebound", "assist", "steal", "block"].map((name) =>
				count(stats, name),
			),
		].filter((reached) => reached >= 10).length;
		if (tens > 2) stats.triple_double = 1;
		else if (tens === 2) stats.double_double = 1;
	};
	return duel;
}

/**
 * Draws the player for an action. Names without a row in `shares`, such as steals and free throws,
 * weigh all positions alike, so skill alone decides: one point more makes a player about 1.5 times
 * as likely.
 */
const one = (side: Side, name: string, random: Random): Athlete =>
	weighted(
		random,
		side.starters,
		({ position, skill }) =>
			(shares[name]?.[position] ?? 1) * Math.exp(skill * 0.4),
	);
