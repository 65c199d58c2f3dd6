/*
 * Scores cross-country skiing and says how its teams are made up. Points and ladders pass through
 * `withPlaces`, then `byRole`, then `withManager`, and what comes out is `rules`.
 */
import type { Formations } from "../formation";
import type { Ladders, PointsTable } from "../points";
import {
	byRole,
	shortLadder,
	standardLadder,
	withManager,
	withPlaces,
} from "../racing";

const points = {
	top29: 3,
	top44: 2,
	finished: 1,
	winner_shirt: 20,
	heat0_top10: 4,
	heat0_top20: 3,
	heat0_top30: 2,
	heat_pass: 5,
} as const satisfies PointsTable;

/**
 * The position in a list is the place, best first, so a value put in the middle moves those after
 * it down by one. The lists differ in length: `heat0_rank` has seven entries, `heat1_rank` six.
 */
export const ladders = {
	rank: standardLadder,
	sprint_rank: [20, 17, 15, 13, 11, 10, 9, 8, 7, 6],
	time0_rank: shortLadder,
	time1_rank: [50, 40, 30, 24, 20, 18, 16, 14, 12, 6],
	heat0_rank: [15, 12, 10, 8, 7, 6, 5],
	heat1_rank: [21, 15, 10, 6, 3, 1],
	heat2_rank: [30, 20, 12, 7, 4, 2],
	heat3_rank: [60, 40, 25, 15, 10, 5],
} as const satisfies Ladders;

/**
 * The role map names only men and women; the manager comes in afterwards with a five-step list of
 * its own.
 */
export const rules = withManager(
	byRole(withPlaces(points, ladders), { men: 1, women: 1 }),
	[24, 18, 12, 7, 4],
);

/**
 * `active` is the sum of the places: 4 + 4 + 1 = 9 with a manager, 8 in the three forms without
 * one.
 */
export const formations = {
	cc_ski: {
		min: { men: 4, women: 4, manager: 1 },
		max: { men: 4, women: 4, manager: 1 },
		active: 9,
		max_total: { men: 5, women: 5, manager: 1 },
		defaults: { max_players_per_team: 3 },
		max_substitutions: { substitutes: 2 },
	},
	cc_ski_men: {
		min: { men: 8 },
		max: { men: 8 },
		active: 8,
		max_total: { men: 10 },
		defaults: { max_players_per_team: 3 },
		max_substitutions: { substitutes: 2 },
	},
	cc_ski_women: {
		min: { women: 8 },
		max: { women: 8 },
		active: 8,
		max_total: { women: 10 },
		defaults: { max_players_per_team: 3, substitutes: 2 },
		max_substitutions: { substitutes: 2 },
	},
	cc_ski_mixed: {
		min: { men: 4, women: 4 },
		max: { men: 4, women: 4 },
		active: 8,
		max_total: { men: 5, women: 5 },
		defaults: { max_players_per_team: 2, substitutes: 2 },
		max_substitutions: { substitutes: 2 },
	},
} as const satisfies Formations;
