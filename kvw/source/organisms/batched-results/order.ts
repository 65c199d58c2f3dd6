import { type Column, columns, type HeatStatus, type Value } from "./columns";

export interface Order {
	sortBy: Column;
	reverse: boolean;
}

/** The order of those who have not asked for another one. */
export const usual: Readonly<Record<HeatStatus, Order>> = {
	pending: { sortBy: "lane", reverse: false },
	confirmed: { sortBy: "totalPoints", reverse: true },
};

/** A heat that has started has other columns than before: what it no longer shows can't sort it. */
export function orderOf(
	status: HeatStatus,
	{ sortBy, reverse }: { sortBy?: string | undefined; reverse: boolean },
): Order {
	const column = columns[status].find((name) => name === sortBy);
	return column ? { sortBy: column, reverse } : usual[status];
}

const UNPLACED = 100;
const DISQUALIFIED = 200;

function keyOf(value: Value, sortBy: Column): string | number {
	if (sortBy !== "rank") return value || "";
	return value === "d" ? DISQUALIFIED : Number(value) || UNPLACED;
}

function compare(a: string | number, b: string | number): number {
	if (typeof a === "number" || typeof b === "number")
		return Number(a) - Number(b);
	return a.localeCompare(b);
}

/** Sorts in place: what is equal keeps the order in which it was shown last. */
export function sort<Item>(
	items: Item[],
	{ reverse, sortBy }: Order,
	value: (item: Item, column: Column) => Value,
): Item[] {
	const keys = new Map(
		items.map((item) => [item, keyOf(value(item, sortBy), sortBy)]),
	);
	const direction = reverse ? -1 : 1;
	return items.sort(
		(a, b) => direction * compare(keys.get(a) ?? "", keys.get(b) ?? ""),
	);
}
