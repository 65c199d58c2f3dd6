/** The rows by what `key` gives for them, in their order. */
export function groupBy<T, K>(rows: Iterable<T>, key: (row: T) => K) {
	const groups = new Map<K, T[]>();
	for (const row of rows) {
		const name = key(row);
		const group = groups.get(name);
		if (group) group.push(row);
		else groups.set(name, [row]);
	}
	return groups;
}

/** Puts the rows in the order of what `key` gives for them, the lowest first. */
export function sortBy<T>(rows: T[], key: (row: T) => string | number): void {
	rows.sort((one, other) => {
		const [a, b] = [key(one), key(other)];
		if (a === b) return 0;
		return a > b ? 1 : -1;
	});
}
