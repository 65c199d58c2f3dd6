/*
 * Scores golf with one flat table, as there are no positions to tell apart, and has a single team
 * form. The total allows nobody beyond the six who play. With the default of two per team, a
 * line-up draws on at least three teams.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

export const rules = {
	under70: 4,
	under65: 10,
	birdie: 3,
	birdie_birdie: 2,
	eagle: 7,
	double_eagle: 15,
	hole_in_one: 25,
	par: 1,
	bogey: -1,
	double_bogey: -4,
	water: -7,
	out_of_bounds: -10,
	three_put: -3,
	missed_gir: -1,
	missed_put: -2,
	put15: 3,
	put25: 6,
	sandy: 2,
	bunker: -1,
	fairway: 1,
	made_cut: 10,
	missed_cut: -5,
	rank1: 15,
	rank2: 10,
	rank3: 5,
	top10: 2,
	up10: 3,
	up20: 6,
	major_league: 10,
	world_championship: 5,
} as const satisfies PointsTable;

export const formations = {
	golf: {
		min: { player: 6 },
		max: { player: 6 },
		active: 6,
		max_total: { player: 6 },
		defaults: {
			max_players_per_team: 2,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: { substitutes: 1 },
	},
} as const satisfies Formations;
