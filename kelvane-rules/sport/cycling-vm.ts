/*
 * Joins a small set of cycling points with the standard ladder and allows one team form. All five
 * players may come from one team, and there is no bench, since the total equals the active places.
 */
import type { Formations } from "../formation";
import type { Ladders, PointsTable } from "../points";
import { standardLadder, withPlaces } from "../racing";

const points = {
	top49: 3,
	top99: 2,
	finished: 1,
	team_victory: 10,
} as const satisfies PointsTable;

export const ladders = {
	rank: standardLadder,
} as const satisfies Ladders;

export const rules = withPlaces(points, ladders);

export const formations = {
	cycling_vm: {
		min: { player: 5 },
		max: { player: 5 },
		active: 5,
		max_total: { player: 5 },
		defaults: {
			max_players_per_team: 5,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: {},
	},
} as const satisfies Formations;
