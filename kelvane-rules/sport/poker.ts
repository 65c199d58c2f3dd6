/*
 * Allows one poker team form: six active players and, by default, one substitute as a seventh.
 */
import type { Formations } from "../formation";

export const formations = {
	poker: {
		min: { player: 6 },
		max: { player: 7, substitutes: 1 },
		active: 6,
		max_total: { player: 7 },
		defaults: { max_players_per_team: 7, substitutes: 1, captains: 1 },
		max_substitutions: { substitutes: 1 },
	},
} as const satisfies Formations;
