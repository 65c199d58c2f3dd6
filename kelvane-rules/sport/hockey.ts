/*
 * Scores ice hockey by position and by situation, and offers team forms of six and of eight.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * Goals and assists keep a steady gap between situations: on a power play they pay one less than
 * usual, in box play two more. A defender's goal is thus worth 8, 7 or 10, and a change to one row
 * calls for the others.
 */
export const rules = {
	goal: { goalkeeper: 10, defender: 8, forward: 5 },
	power_play_goal: { goalkeeper: 9, defender: 7, forward: 4 },
	box_play_goal: { goalkeeper: 12, defender: 10, forward: 7 },
	assist: { goalkeeper: 5, defender: 4, forward: 3 },
	power_play_assist: { goalkeeper: 4, defender: 3, forward: 2 },
	box_play_assist: { goalkeeper: 7, defender: 6, forward: 5 },
	power_play: { all: -1 },
	box_play: { all: 2 },
	shot: { all: 0.5 },
	plus_minus: { defender: 1, forward: 1 },
	plus: { all: 1 },
	minus: { all: -1 },
	conceded_goal: { goalkeeper: -1 },
	shootout_caused: { all: -3 },
	team_victory: { goalkeeper: 3 },
	overtime_victory: { goalkeeper: 2 },
	keeper_save: { all: 0.2 },
	clean_sheet: { goalkeeper: 4 },
	playtime1: { defender: 1, forward: 1 },
	playtime15: { defender: 1, forward: 1 },
	penalty2: { all: -1 },
	penalty4: { all: -2 },
	penalty5: { all: -2 },
	penalty10: { all: -1 },
	penalty20: { all: -2 },
	hit: { all: 0.5 },
} as const satisfies PointsTable;

/**
 * Each form fixes its positions, 1 + 2 + 3 = 6 and 1 + 3 + 4 = 8. The total adds one per position,
 * three in all, which is what two substitutes and one goalkeeper substitute come to.
 */
export const formations = {
	hockey: {
		min: { goalkeeper: 1, defender: 2, forward: 3 },
		max: { goalkeeper: 1, defender: 2, forward: 3 },
		active: 6,
		max_total: { goalkeeper: 2, defender: 3, forward: 4 },
		defaults: {
			max_players_per_team: 3,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: { substitutes: 2, goalkeeper_substitutes: 1 },
	},
	hockey_eight_a_side: {
		min: { goalkeeper: 1, defender: 3, forward: 4 },
		max: { goalkeeper: 1, defender: 3, forward: 4 },
		active: 8,
		max_total: { goalkeeper: 2, defender: 4, forward: 5 },
		defaults: {
			max_players_per_team: 3,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: { substitutes: 2, goalkeeper_substitutes: 1 },
	},
} as const satisfies Formations;
