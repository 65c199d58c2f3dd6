import type { Base } from "./model/base";
import { hidden } from "./model/store";

// biome-ignore lint/suspicious/noDoubleEquals: 5 and "5" are one version
const isLike = (a: unknown, b: unknown) => a == b;

const isCurrent = (known: unknown, version: unknown) =>
	Array.isArray(known) && Array.isArray(version)
		? known.length === version.length &&
			known.every((item, place) => isLike(item, version[place]))
		: isLike(known, version);

/**
 * The value that `compute` gives for a record, computed again only when the version differs from
 * that of the last time. The version names all that the value depends on: `revision` for the records
 * of other classes, the record's own fields, `seconds()` for the clock. Several of them make a list.
 */
export function memoize<T>(
	name: string,
	record: Base<object>,
	version: unknown,
	compute: () => T,
): T {
	const state = hidden(record);
	state.memos ??= new Map();
	const memo = state.memos.get(name);
	if (memo && isCurrent(memo.version, version)) return memo.value as T;
	const value = compute();
	state.memos.set(name, { version, value });
	return value;
}

/** The clock as part of a version: it changes once a second. */
export const seconds = (): number => Math.floor(Date.now() / 1000);
