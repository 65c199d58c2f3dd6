/*
 * Scores rugby union and allows one team form of fifteen, with a full second set in the total.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * Tries are the one row that tells positions apart: 7 for the three kinds of forward, 5 for the
 * others.
 */
export const rules = {
	started: 2,
	full_game: 3,
	substitution: 1,
	try_goal: {
		forward_front: 7,
		forward_second: 7,
		forward_back: 7,
		half_scrum: 5,
		half_fly: 5,
		center: 5,
		back_outside: 5,
	},
	drop_goal: 3,
	drop_goal_penalty: 3,
	assist: 3,
	conversion: 2,
	tackle: 0.25,
	meter_gained: { all: 1, n: 10 },
	turnover: 2,
	impact: 1,
	impact_positive: 1,
	impact_negative: -1,
	penalty_miss: -2,
	yellow_card: -3,
	red_card: -6,
	turnover_conceded: -2,
} as const satisfies PointsTable;

/**
 * Adds up to the 15 active places. The total below doubles each position, to 30, so a change here
 * calls for one there.
 */
const team = {
	forward_front: 3,
	forward_second: 2,
	forward_back: 3,
	half_scrum: 1,
	half_fly: 1,
	center: 2,
	back_outside: 3,
};

export const formations = {
	rugby_union: {
		min: team,
		max: team,
		active: 15,
		max_total: {
			forward_front: 6,
			forward_second: 4,
			forward_back: 6,
			half_scrum: 2,
			half_fly: 2,
			center: 4,
			back_outside: 6,
		},
		defaults: { max_players_per_team: 4, substitutes: 0, captains: 0 },
		max_substitutions: { substitutes: 3 },
	},
} as const satisfies Formations;
