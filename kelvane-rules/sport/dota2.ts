/*
 * Sets Dota 2 points by role and allows one team form, three cores and two supports, without a
 * bench.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * Where a row tells the roles apart, support comes off better: 3 against 2 for a kill, -2 against
 * -3 for a death. `denies` has one value for both.
 */
export const rules = {
	kills: { core: 2, support: 3 },
	deaths: { core: -3, support: -2 },
	assists: { core: 2, support: 3 },
	denies: { all: 2, n: 10 },
	last_hits: { core: 3, support: 4, n: 100 },
	gold_per_min: { core: 2, support: 3, n: 100 },
	xp_per_min: { core: 2, support: 3, n: 100 },
	hero_damage: { core: 2, support: 4, n: 1000 },
	tower_damage: { core: 1, support: 3, n: 500 },
	hero_healing: { core: 1, support: 4, n: 500 },
} as const satisfies PointsTable;

export const formations = {
	dota2: {
		min: { core: 3, support: 2 },
		max: { core: 3, support: 2 },
		active: 5,
		max_total: { core: 3, support: 2 },
		defaults: {
			max_players_per_team: 5,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: { substitutes: 0 },
	},
} as const satisfies Formations;
