import type { RealTeam } from "../../models/real-team";
import type { ForecastMatch } from "./matches";
import { qualified } from "./qualification";

/** The stages in the order in which they are played; the losers of the semi-finals play the last one. */
export const stagesOrder = ["QF", "SF", "F", "LF"];

export const LOSERS = "LF";

/** A stage of the play-off. */
export interface Stage {
	readonly code: string;
	/** How many matches it has. */
	readonly size: number;
	/** The real id of its last match. */
	readonly match: number;
	/** The round that stands for it: its last one. */
	readonly round: number;
}

/** A team that plays in a stage, and whether it is picked to win there. */
export interface PlayoffEntry {
	readonly team: RealTeam;
	readonly qualified: boolean;
}

/** The entries of each stage. */
export type Bracket = Readonly<Record<string, readonly PlayoffEntry[]>>;

/** The stages that the matches belong to. Those that the order doesn't know come before the others. */
export function stagesOf(matches: readonly ForecastMatch[]): Stage[] {
	const codes = new Set(matches.map(({ playOffStage }) => playOffStage));
	return [...codes]
		.filter((code) => code !== undefined)
		.sort((a, b) => stagesOrder.indexOf(a) - stagesOrder.indexOf(b))
		.flatMap((code) => {
			const own = matches
				.filter(({ playOffStage }) => playOffStage === code)
				.sort((a, b) => a.gameweek - b.gameweek);
			const last = own.at(-1);
			if (!last) return [];
			const { gameweek: round, originalId: match } = last;
			return [{ code, size: own.length, match, round }];
		});
}

/** How many teams reach the play-off: two for each match of its first stage. */
export const placesIn = ([first]: readonly Stage[]): number =>
	(first?.size ?? 0) * 2;

/** How many winners each stage has: half as many as the one before. */
export function winnersOf(stages: readonly Stage[]): Record<string, number> {
	let winners = placesIn(stages);
	return Object.fromEntries(
		stages.map(({ code }) => {
			winners = Math.max(1, winners / 2);
			return [code, code === LOSERS ? 1 : winners];
		}),
	);
}

/** Says which of a stage's entries win; without it, those that did before. */
type Choose = (
	entries: readonly PlayoffEntry[],
	stage: Stage,
	next: Stage | undefined,
) => readonly PlayoffEntry[];

/**
 * The bracket that these teams make: the winners of each stage play in the next, and the losers of the
 * semi-finals for the third place. Picks of teams that are still there stay.
 */
export function buildPlayoffs(
	stages: readonly Stage[],
	teams: readonly RealTeam[],
	before: Bracket = {},
	choose: Choose = (entries) => entries,
): Bracket {
	const enter = (stage: Stage, entrants: readonly RealTeam[], next?: Stage) => {
		const picked = qualified(before[stage.code] ?? []).map(({ team }) => team);
		const entries = entrants.map((team) => ({
			team,
			qualified: picked.includes(team),
		}));
		return choose(entries, stage, next);
	};
	const bracket: Record<string, readonly PlayoffEntry[]> = {};
	const main = stages.filter(({ code }) => code !== LOSERS);
	let entrants = teams;
	for (const [index, stage] of main.entries()) {
		const entries = enter(stage, entrants, main[index + 1]);
		bracket[stage.code] = entries;
		entrants = qualified(entries).map(({ team }) => team);
	}
	const last = stages.find(({ code }) => code === LOSERS);
	if (!last) return bracket;
	const hasLosers = isComplete("SF", bracket, winnersOf(stages));
	const losers = (bracket.SF ?? []).filter((entry) => !entry.qualified);
	bracket[LOSERS] = enter(
		last,
		hasLosers ? losers.map(({ team }) => team) : [],
	);
	return bracket;
}

/** Whether a stage has all its teams and all its winners. */
export function isComplete(
	code: string,
	bracket: Bracket,
	winners: Readonly<Record<string, number>>,
): boolean {
	const entries = bracket[code] ?? [];
	const required = winners[code] ?? 0;
	return (
		entries.length === required * 2 && qualified(entries).length === required
	);
}

/** Picks a winner or takes it back. Where only one wins, the new pick takes the place of the old one. */
export function toggle(
	entries: readonly PlayoffEntry[],
	{ team }: PlayoffEntry,
	required: number,
): readonly PlayoffEntry[] {
	if (required === 1)
		return entries.map((one) => ({ ...one, qualified: one.team === team }));
	const isFull = qualified(entries).length === required;
	return entries.map((one) =>
		one.team === team && (one.qualified || !isFull)
			? { ...one, qualified: !one.qualified }
			: one,
	);
}
