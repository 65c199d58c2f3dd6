/*
 * Scores ski jumping by joining fixed points with a ladder for the final rank and one for each of
 * two rounds. Eight jumpers are active, and the total of ten leaves room for the two default
 * substitutes.
 */
import type { Formations } from "../formation";
import type { Ladders, PointsTable } from "../points";
import { shortLadder, standardLadder, withPlaces } from "../racing";

const points = {
	hill_record: 10,
	longest_round_jump: 5,
	best_in_team: 2,
	top30: 3,
	top45: 2,
	top50: 1,
} as const satisfies PointsTable;

export const ladders = {
	rank: standardLadder,
	round1_rank: shortLadder,
	round2_rank: shortLadder,
} as const satisfies Ladders;

export const rules = withPlaces(points, ladders);

export const formations = {
	ski_jump: {
		min: { player: 8 },
		max: { player: 8 },
		active: 8,
		max_total: { player: 10 },
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
} as const satisfies Formations;
