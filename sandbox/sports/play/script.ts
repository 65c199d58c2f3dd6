import type { PositionName } from "../../../kelvane-rules";

/**
 * What will happen in a match is settled before it begins, and follows from its name alone.
 * So the match looks the same however often and at whatever moment one looks at it.
 */
export interface Script {
	/** Milliseconds from the start to the final whistle, breaks included. */
	readonly length: number;
	/** Everybody that the line-ups name. */
	readonly entries: readonly Entry[];
	/** The match so many milliseconds after its start. */
	at(elapsed: number): Picture;
}

/** A real player as his matches see him. */
export interface Athlete {
	readonly id: number;
	readonly teamId: number;
	readonly position: PositionName;
	/** Around 0; the best of a league are near 3. */
	readonly skill: number;
	readonly shirt: number;
}

export type Selection = "confirmed" | "bench" | "injured" | "suspended";

export interface Entry {
	readonly athlete: Athlete;
	readonly selection: Selection;
	/** Known before the start, such as the lane. */
	readonly stats?: Stats;
	/** The heat. */
	readonly batch?: number;
}

/** Counts by the statistic's name in snake case, and some texts and lists. */
export type Stats = Record<string, number | string | number[]>;

export interface Picture {
	state: "live" | "paused" | "over";
	/** From 1. */
	period?: number;
	/** When the period's clock started, in milliseconds after the match's start. */
	since?: number;
	score?: [number, number];
	winningTeamId?: number;
	details?: Details;
	incidents: Incident[];
	lines: Line[];
}

export interface Details {
	matchType?: string;
	name?: string;
	distance?: number;
	difficulty?: number;
	finishLine?: number;
	periods?: number;
	phases?: [number, number];
	subScore?: [number, number];
	tag?: string;
	endTime?: string;
	startLocation?: string;
	endLocation?: string;
	groupStage?: string;
	playOffStage?: string;
}

/** One line of the match's events. */
export interface Incident {
	/** Its number in the match: the same at every look. */
	index: number;
	/** Milliseconds after the start. */
	at: number;
	mainType: string;
	subType: number;
	minute: number;
	athlete?: Athlete;
	teamId?: number;
	/** Running count of this kind for the player. */
	n?: number;
}

/** What one player did so far. */
export interface Line {
	athlete: Athlete;
	status: "waiting" | "playing" | "bench" | "done" | "unused";
	minutes: number;
	stats: Stats;
	batch?: number;
}

export function add(stats: Stats, name: string, count: number): void {
	stats[name] = count + Number(stats[name] ?? 0);
}

export function count(stats: Stats, name: string): number {
	return Number(stats[name] ?? 0);
}
