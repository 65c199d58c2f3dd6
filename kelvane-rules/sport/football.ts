/*
 * Holds football's points and five team forms, for eleven, six or five players. Some points depend
 * on the position, the rest are the same for everyone. A form gives a range per position, and
 * `active` says how many places those ranges have to fill together.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * The further back the scorer plays, the more a goal is worth: 4 for a forward, 5 for a
 * midfielder, 6 for a defender. A row may leave positions out, as `clean_sheet` does with
 * forwards.
 */
export const rules = {
	goal: { forward: 4, midfielder: 5, defender: 6, goalkeeper: 6 },
	clean_sheet: { midfielder: 1, defender: 4, goalkeeper: 4 },
	conceded_goal: { defender: -1, goalkeeper: -1, n: 2 },
	assist: { all: 3 },
	own_goal: { all: -2 },
	penalty_miss: { all: -2 },
	keeper_save: { all: 1, n: 3 },
	penalty_save: { all: 5 },
	yellow_card: { all: -1 },
	red_card: { all: -3 },
	playtime1: { all: 1 },
	playtime60: { all: 1 },
	playtime90: { all: 1 },
	shootout_caused: { all: -2 },
	penalty_caused: { all: -2 },
	impact: { all: 1 },
	impact_positive: { all: 1 },
	impact_negative: { all: -1 },
} as const satisfies PointsTable;

/**
 * In the full form the minimums add up to 7, so four of the eleven places are free to vary:
 * 1-4-4-2 fits, while 1-5-5-0 fails for want of a forward. The small forms with a keeper need one
 * of every position, which leaves one free place of five or two of six. The flexi forms have no
 * keeper, and so no keeper substitutes either. Six flexi players can't all be defenders, since
 * five is the most.
 */
export const formations = {
	football: {
		min: { goalkeeper: 1, defender: 3, midfielder: 2, forward: 1 },
		max: { goalkeeper: 1, defender: 5, midfielder: 5, forward: 3 },
		active: 11,
		max_total: { goalkeeper: 2, defender: 5, midfielder: 5, forward: 3 },
		defaults: {
			max_players_per_team: 3,
			substitutes: 1,
			goalkeeper_substitutes: 0,
			captains: 2,
		},
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 1 },
	},
	five_a_side: {
		min: { goalkeeper: 1, defender: 1, midfielder: 1, forward: 1 },
		max: { goalkeeper: 1, defender: 2, midfielder: 2, forward: 2 },
		active: 5,
		max_total: { goalkeeper: 2, defender: 2, midfielder: 2, forward: 2 },
		defaults: {
			max_players_per_team: 4,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 1,
		},
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 1 },
	},
	six_a_side: {
		min: { goalkeeper: 1, defender: 1, midfielder: 1, forward: 1 },
		max: { goalkeeper: 1, defender: 2, midfielder: 2, forward: 2 },
		active: 6,
		max_total: { goalkeeper: 2, defender: 2, midfielder: 2, forward: 2 },
		defaults: {
			max_players_per_team: 5,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 1,
		},
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 1 },
	},
	flexi_five: {
		min: { goalkeeper: 0, defender: 0, midfielder: 0, forward: 0 },
		max: { goalkeeper: 0, defender: 5, midfielder: 5, forward: 3 },
		active: 5,
		max_total: { goalkeeper: 0, defender: 5, midfielder: 5, forward: 3 },
		defaults: {
			max_players_per_team: 4,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 1,
		},
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 0 },
	},
	flexi_six: {
		min: { goalkeeper: 0, defender: 0, midfielder: 0, forward: 0 },
		max: { goalkeeper: 0, defender: 5, midfielder: 5, forward: 3 },
		active: 6,
		max_total: { goalkeeper: 0, defender: 5, midfielder: 5, forward: 3 },
		defaults: {
			max_players_per_team: 5,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 1,
		},
		max_substitutions: { substitutes: 3, goalkeeper_substitutes: 0 },
	},
} as const satisfies Formations;
