/*
 * Builds cycling's points from fixed awards, ladders and role settings, with a separate list for
 * the manager. The one team form uses the same role counts throughout.
 */
import type { Formations } from "../formation";
import type { Ladders, PointsTable } from "../points";
import { byRole, standardLadder, withManager, withPlaces } from "../racing";

const points = {
	top49: 3,
	top99: 2,
	finished: 1,
	team_victory: 10,
	yellow_shirt: 20,
	green_shirt: 20,
	climber_shirt: 20,
	youth_shirt: 20,
	aggressive: 25,
} as const satisfies PointsTable;

/**
 * The climb lists shrink from six paid places to one, so fourth place has an entry in
 * `climb2_rank` but none in `climb3_rank`.
 */
export const ladders = {
	rank: standardLadder,
	sprint_rank: [20, 17, 15, 13, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1],
	climb0_rank: [60, 48, 36, 24, 12, 6],
	climb1_rank: [30, 24, 18, 12, 6, 3],
	climb2_rank: [15, 9, 6, 3],
	climb3_rank: [6, 3],
	climb4_rank: [3],
} as const satisfies Ladders;

export const rules = withManager(
	byRole(withPlaces(points, ladders), {
		captain: 2,
		sprinter: 2,
		climber: 3,
		tempo: 3,
		youth: 4,
		support: 4,
	}),
	[160, 100, 60, 40, 20],
);

/**
 * The counts add up to the 13 active places, manager included. As they are minimum, maximum and
 * total at once, there is no other split and no bench.
 */
const team = {
	manager: 1,
	tempo: 1,
	support: 3,
	captain: 2,
	youth: 2,
	climber: 2,
	sprinter: 2,
};

export const formations = {
	cycling: {
		min: team,
		max: team,
		active: 13,
		max_total: team,
		defaults: {
			max_players_per_team: 3,
			substitutes: 0,
			goalkeeper_substitutes: 0,
			captains: 0,
		},
		max_substitutions: {},
	},
} as const satisfies Formations;
