/** A key of a nested map. A record stands for its id, which is its text. */
export type Key = string | number | { toString(): string };

type Level = Record<string, unknown>;

/** Adds to the counter that the keys lead to, making the way there as needed; gives the new count. */
export function increment(
	counts: object,
	keys: readonly Key[],
	amount = 1,
): number {
	const path = keys.map(String);
	const last = path.pop() as string;
	let level = counts as Level;
	for (const key of path) {
		level[key] ||= {};
		level = level[key] as Level;
	}
	const count = ((level[last] as number) || 0) + amount;
	level[last] = count;
	return count;
}

export const decrement = (
	counts: object,
	keys: readonly Key[],
	amount = 1,
): number => increment(counts, keys, -amount);

/** Calls back with the object that holds the last key, and that key; does nothing when a step before it is missing. */
export function deepAccess<T>(
	data: object,
	keys: readonly Key[],
	callback: (holder: Record<string, unknown>, key: string) => T,
): T | undefined {
	const path = keys.map(String);
	const last = path.pop() as string;
	let level = data as Level | undefined;
	for (const key of path) level = level?.[key] as Level | undefined;
	return level ? callback(level, last) : undefined;
}
