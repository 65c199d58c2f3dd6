import type { PositionName } from "./positions";

/**
 * Points for each position, with `all` for the positions that have none of
 * their own. Where there is an `n`, that many events earn the points once.
 */
export type PositionPoints = { readonly [P in PositionName]?: number } & {
	readonly all?: number;
	readonly n?: number;
};

/** What an event earns: the same number for everyone, or points by position. */
export type RuleEntry = number | PositionPoints;

/** Rule entries by statistic key. */
export type PointsTable = Readonly<Record<string, RuleEntry>>;

/** Points by finishing place, the first place first. */
export type Ladder = readonly number[];

export type Ladders = Readonly<Record<string, Ladder>>;
