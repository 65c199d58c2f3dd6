import type { Assertion } from "../../models/assertion";
import { round } from "../../models/rounding";
import type { PickemSplit } from "../../services/pickem-calculation";

/** What is picked in each row, by its id and in the order picked. An emptied row keeps an empty list. */
export type Picks = Readonly<Record<number, readonly Assertion[]>>;

/** How a row with so many picks is called. */
export const types = { 1: "single", 2: "half", 3: "full" } as const;

export type RowSize = keyof typeof types;

/** In the order in which they are listed. */
export const sizes: readonly RowSize[] = [3, 2, 1];

export function countSizes(picks: Picks): PickemSplit {
	const count = { 1: 0, 2: 0, 3: 0 };
	for (const { length } of Object.values(picks))
		if (length in count) count[length as RowSize]++;
	return count;
}

/** For each condition of a ticket `true`, or what is amiss: with numbers how many rows there are too many. */
export interface Validity extends Record<RowSize, true | number> {
	all: boolean;
	rows: boolean;
}

export function validate(
	picks: Picks,
	rowCount: number,
	wanted: PickemSplit,
): Validity {
	const rows = Object.values(picks);
	const count = countSizes(picks);
	const excess = (size: RowSize) => count[size] - wanted[size] || true;
	return {
		all: rows.filter(({ length }) => length > 0).length === rowCount,
		rows: rows.length === rowCount,
		3: excess(3),
		2: excess(2),
		1: excess(1),
	};
}

/** The ids of all picks, by ascending row. */
export const idsOf = (picks: Picks): number[] =>
	Object.keys(picks)
		.map(Number)
		.sort((one, other) => one - other)
		.flatMap((row) => picks[row]?.map(({ id }) => id) ?? []);

/**
 * Which part of a ticket's cost goes into the pool, and which to the operator. Both are rounded, so that
 * together they may cost a cent more.
 */
export function priceParts(cost: number, rakePercentage: number) {
	const buyIn = round((cost * (100 - rakePercentage)) / 100, 2);
	const rake = round((cost * rakePercentage) / 100, 2);
	return { buyIn, rake, total: round(buyIn + rake, 2) };
}
