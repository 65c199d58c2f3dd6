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
