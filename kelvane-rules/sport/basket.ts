/*
 * Defines what basketball events earn and how its two game types make up a team.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * Plain numbers pay every position alike; a turnover costs points.
 */
export const rules = {
	threepoint_goal: 3.5,
	field_goal: 2,
	freethrow_goal: 1,
	rebound: 1.25,
	assist: 1.5,
	steal: 2,
	block: 2,
	turnover: -0.5,
	double_double: 1.5,
	triple_double: 3,
} as const satisfies PointsTable;

/**
 * Serves as both minimum and maximum, so the nine starting places are fixed.
 */
const team = {
	guard_point: 2,
	guard_shooting: 2,
	forward_small: 2,
	forward_power: 2,
	center: 1,
};

const five = {
	guard_point: 1,
	guard_shooting: 1,
	forward_small: 1,
	forward_power: 1,
	center: 1,
};

/**
 * The squad limits leave room beyond the largest benches: 20 - 9 = 11 places against 3 substitutes
 * in `basket`, and 10 - 5 = 5 against 2 in `basket_five_a_side`.
 */
export const formations = {
	basket: {
		min: team,
		max: team,
		active: 9,
		max_total: {
			guard_point: 4,
			guard_shooting: 4,
			forward_small: 4,
			forward_power: 4,
			center: 4,
		},
		defaults: { max_players_per_team: 2, substitutes: 0, captains: 2 },
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 0 },
	},
	basket_five_a_side: {
		min: five,
		max: five,
		active: 5,
		max_total: {
			guard_point: 2,
			guard_shooting: 2,
			forward_small: 2,
			forward_power: 2,
			center: 2,
		},
		defaults: {
			max_players_per_team: 2,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 1,
		},
		max_substitutions: { substitutes: 2 },
	},
} as const satisfies Formations;
