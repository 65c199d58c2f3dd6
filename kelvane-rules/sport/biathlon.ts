/*
 * Sets out how biathlon is scored and which teams may be entered. `withPlaces` joins the fixed
 * points and the ladders into `rules`, while the formations stand apart from both.
 */
import type { Formations } from "../formation";
import type { Ladders, PointsTable } from "../points";
import { linearLadder10, standardLadder, withPlaces } from "../racing";

const points = {
	perfect: 10,
	miss: -1,
	top30: 3,
	top40: 2,
} as const satisfies PointsTable;

export const ladders = {
	rank: standardLadder,
	time_rank: linearLadder10,
	loop_rank: linearLadder10,
} as const satisfies Ladders;

export const rules = withPlaces(points, ladders);

/**
 * Minimum and maximum are equal, so the split of the eight active places is fixed. The total
 * leaves room for two more, as many as the default substitutes: 5 + 5 = 10 in the mixed team, 8 +
 * 2 in the others.
 */
export const formations = {
	biathlon: {
		min: { men: 4, women: 4 },
		max: { men: 4, women: 4 },
		active: 8,
		max_total: { men: 5, women: 5 },
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
	biathlon_men: {
		min: { men: 8 },
		max: { men: 8 },
		active: 8,
		max_total: { men: 10 },
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
	biathlon_women: {
		min: { women: 8 },
		max: { women: 8 },
		active: 8,
		max_total: { women: 10 },
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
} as const satisfies Formations;
