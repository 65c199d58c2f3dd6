import { shuffle } from "../lib/shuffle";

/** How many rows of a ticket are picked single, half and full: with 1, 2 and 3 outcomes. */
export interface PickemSplit {
	1: number;
	2: number;
	3: number;
}

/** The number of outcome combinations that a ticket covers, and pays for. */
const totalPoints = (single: number, half: number, full: number): number =>
	1 ** single * 2 ** half * 3 ** full;

/** Every split of the rows. */
function* splits(rows: number): Generator<PickemSplit> {
	for (let single = 0; single <= rows; single++) {
		for (let half = 0; half <= rows - single; half++) {
			yield { 1: single, 2: half, 3: rows - single - half };
		}
	}
}

const combinations = (split: PickemSplit) =>
	totalPoints(split[1], split[2], split[3]);

/** The numbers of combinations that a ticket of so many rows can cover, ascending. */
const optionsList = (rows: number): number[] =>
	[...new Set(Array.from(splits(rows), combinations))].sort((a, b) => a - b);

/** The one split of the rows that covers so many combinations, if there is any. */
function pointsForecast(
	points: number | string,
	rows?: number,
): PickemSplit | undefined {
	if (rows === undefined) return undefined;
	for (const split of splits(rows)) {
		if (combinations(split) === Number(points)) return split;
	}
	return undefined;
}

/** A random ticket for a split: the picked choices by the id of their row. */
function autocomplete<Choice>(
	rows: readonly { id: number; assertions: readonly Choice[] }[],
	split?: PickemSplit,
): Record<number, Choice[]> {
	if (!split) return {};
	const sizes = shuffle(
		([1, 2, 3] as const).flatMap((size) => Array(split[size]).fill(size)),
	);
	return Object.fromEntries(
		rows.map(({ id, assertions }, index) => [
			id,
			shuffle(assertions).slice(0, sizes[index] ?? 0),
		]),
	);
}

/** The arithmetic of pick'em system tickets. */
export default { totalPoints, optionsList, pointsForecast, autocomplete };
