import {
	type Formation,
	formations,
	type GameType,
	gameTypes,
	type PositionName,
	type SportName,
	sportPositions,
} from "../../../kelvane-rules";
import { sportsInverted } from "../services/sport-rules";

/** Numbers of players by position; `total` counts all of them. */
export type Players = Readonly<Record<string, number | undefined>>;

interface Squad {
	readonly gameType?: string | null;
	readonly substitutes?: number;
	readonly goalkeeperSubstitutes?: number;
}

interface Limits {
	/** The fewest on the field. */
	readonly minPlayers: Players;
	/** The most on the field. */
	readonly maxPlayers: Players;
	/** The most on field and bench together. */
	readonly maxTotal: Players;
}

const formationOf = (gameType?: string | null): Formation | undefined =>
	formations[gameType as GameType];

/** The sport that a game type is a variant of. */
export function sportOf(gameType?: string | null): SportName | undefined {
	if (!gameType) return undefined;
	const id = gameTypes[gameType as GameType] ?? 0;
	return sportsInverted[Math.trunc(id / 10) * 10];
}

/**
 * The positions of a game type in the order in which screens show them. Those that a team must have
 * and the sport's list lacks, such as the support riders in cycling, stand at the end.
 */
export function positionsOf(gameType?: string | null): PositionName[] {
	const shown = sportPositions[gameType as GameType] ?? sportPositions.default;
	const min = formationOf(gameType)?.min ?? {};
	const needed = (Object.keys(min) as PositionName[]).filter(
		(position) => min[position] && !shown.includes(position),
	);
	return [...shown, ...needed];
}

/** How many players of each position a team may have: a mixin for whatever has a game type and a bench. */
export const formation: Limits & ThisType<Squad & Limits> = {
	get minPlayers() {
		return formationOf(this.gameType)?.min ?? {};
	},

	get maxPlayers() {
		const found = formationOf(this.gameType);
		return found ? { total: found.active, ...found.max } : {};
	},

	get maxTotal() {
		const caps: Players = formationOf(this.gameType)?.max_total ?? {};
		const substitutes = Number(this.substitutes) || 0;
		const goalkeepers = Number(this.goalkeeperSubstitutes) || 0;
		const limits: Record<string, number> = {};
		for (const [position, most = 0] of Object.entries(this.maxPlayers)) {
			const cap = caps[position] ?? most;
			if (position === "total") limits.total = most + substitutes + goalkeepers;
			else if (position === "goalkeeper")
				limits.goalkeeper = most && Math.min(most + goalkeepers, cap);
			else limits[position] = Math.min(most + substitutes, cap);
		}
		return limits;
	},
};
