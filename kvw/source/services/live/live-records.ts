/**
 * A loaded list after a live update: with the records that are new to it at the end, and without
 * those that were withdrawn. Records that it held already have changed in place.
 */
export function followed<Item extends { id: number }>(
	list: readonly Item[],
	arrived: readonly Item[] = [],
	removed: readonly number[] = [],
): Item[] {
	const known = new Set(list);
	return [...list, ...arrived.filter((record) => !known.has(record))].filter(
		({ id }) => !removed.includes(id),
	);
}
