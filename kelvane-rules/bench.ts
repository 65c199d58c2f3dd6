import { formations } from "./formations";
import type { GameType } from "./game-types";

const total = (players: Readonly<Record<string, number>>) =>
	Object.values(players).reduce((sum, count) => sum + count, 0);

/**
 * The largest benches that a tournament may have: those of the game type, as far as the squad has room
 * for them besides the starting players. Without a known game type there is none.
 */
export function largestBench(gameType?: string | null): {
	substitutes: number;
	goalkeeperSubstitutes: number;
} {
	const formation = formations[gameType as GameType];
	if (!formation) return { substitutes: 0, goalkeeperSubstitutes: 0 };
	const { active, max, max_substitutions: most } = formation;
	const { goalkeeper: goalkeepers = 0, ...others } = formation.max_total;
	const inGoal = max.goalkeeper ?? 0;
	return {
		substitutes: Math.min(
			most.substitutes ?? 0,
			total(others) - (active - inGoal),
		),
		goalkeeperSubstitutes: Math.min(
			most.goalkeeper_substitutes ?? 0,
			goalkeepers - inGoal,
		),
	};
}
