import type { PositionName } from "./positions";
import type { SportName } from "./sports";

/** The lengths of a match's periods in minutes, in playing order. */
export const periodsDuration: {
	readonly [S in SportName]?: {
		readonly periods: readonly number[];
		readonly default: number;
	};
} = {
	football: { periods: [45, 45, 15, 15], default: 90 },
	hockey: { periods: [20, 20, 20, 5, 5, 5, 5], default: 60 },
	rugby_union: { periods: [40, 40, 1], default: 80 },
	curling: { periods: [11], default: 10 },
};

/** The minutes at which a player earns the events of his playing time. */
export const playtimes: {
	readonly [S in SportName]?: {
		readonly [P in PositionName | "all"]?: readonly number[];
	};
} = {
	football: { all: [1, 60, 90] },
	hockey: { defender: [1, 15], forward: [1, 15] },
};
