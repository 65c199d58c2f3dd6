import type { GameType } from "./game-types";
import type { PositionName } from "./positions";

type PlayersByPosition = { readonly [P in PositionName]?: number };

interface BenchSizes {
	readonly substitutes?: number;
	readonly goalkeeper_substitutes?: number;
}

/** How many players of which position make a team of a game type. */
export interface Formation {
	/** The least players of a position in the starting line-up. */
	readonly min: PlayersByPosition;
	/** The most players of a position in the starting line-up. */
	readonly max: PlayersByPosition & { readonly substitutes?: number };
	/** The number of starting players. */
	readonly active: number;
	/** The most players of a position in the whole squad, bench included. */
	readonly max_total: PlayersByPosition;
	/**
	 * What a new tournament is offered. A bench size that is absent is the one of
	 * `max_substitutions`.
	 */
	readonly defaults: BenchSizes & {
		/** The most players from one real club. 3 where absent. */
		readonly max_players_per_team?: number;
		readonly captains?: number;
	};
	/** The largest benches that a tournament may have. 0 where absent. */
	readonly max_substitutions: BenchSizes;
}

export type Formations = { readonly [G in GameType]?: Formation };
