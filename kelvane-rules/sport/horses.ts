/*
 * Scores horse racing for a team of five horses, a rider and a coach. `horse` and `people` each
 * spread one number over their roles, and `rules` merges the two, whose keys don't overlap.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * Horses of every class earn the same; riders and coaches earn a share of it.
 */
const horse = (points: number) => ({
	elite: points,
	v75: points,
	age3: points,
	age4: points,
	coldblood: points,
});
/**
 * The rows below that pay both give people 4 % of the horse's points: 120 for 3000, 0.04 for 1.
 */
const people = (points: number) => ({ rider: points, coach: points });

/**
 * Disqualification and gallop have no entries for horses; the minus points stand with rider and
 * coach.
 */
export const rules = {
	rank1: { ...horse(3000), ...people(120) },
	rank2: { ...horse(1500), ...people(60) },
	rank3: { ...horse(500), ...people(20) },
	finished: { ...horse(100), ...people(4) },
	finished_major: { ...horse(100), ...people(4) },
	rank1_major: { ...horse(3000), ...people(120) },
	rank2_major: { ...horse(1500), ...people(60) },
	rank3_major: { ...horse(500), ...people(20) },
	prize_money: { ...horse(1), ...people(0.04), n: 100 },
	disqualified: people(-100),
	gallop: people(-20),
} as const satisfies PointsTable;

const team = {
	elite: 1,
	v75: 1,
	age3: 1,
	age4: 1,
	coldblood: 1,
	rider: 1,
	coach: 1,
};

export const formations = {
	horses: {
		min: team,
		max: team,
		active: 7,
		max_total: team,
		defaults: {
			max_players_per_team: 7,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: {},
	},
} as const satisfies Formations;
