import type { WildcardRow } from "../draft";

/** The round itself, or the last one before it that is there. */
const nearest = (rounds: readonly number[], round: number | string) =>
	rounds.findLast((one) => one <= Number(round));

/** Keeps wildcards to the rounds that there are. One that would end where it begins goes. */
export const wildcardsWithin = (
	wildcards: readonly WildcardRow[],
	rounds: readonly number[],
): WildcardRow[] =>
	wildcards
		.flatMap((row) => {
			const { fromGameweek, toGameweek } = row;
			const [from = rounds[0] ?? 0, to = 0] = [fromGameweek, toGameweek].map(
				(round) => nearest(rounds, round),
			);
			if (from === Number(fromGameweek) && to === Number(toGameweek))
				return row;
			return from < to ? { fromGameweek: from, toGameweek: to } : [];
		})
		.slice(0, Math.max(0, rounds.length - 1));

/** The last round for late entries, among those that there are; 0 where it isn't. */
export const lateRoundWithin = (
	round: number,
	rounds: readonly number[],
): number => nearest(rounds, round) ?? 0;
