import { cleanup, go, single } from "fuzzysort";
import { idle } from "../../lib/idle";

export interface Entry {
	readonly key: string;
	readonly value: string;
}

/** Shorter queries find everything. */
const SHORTEST = 3;

const QUOTED = /^"(.*)"$/s;

/** What is looked for: a query in double quotes is meant as it stands. */
export function wantedIn(query: string): { text: string; isExact: boolean } {
	const typed = query.trim();
	const text = QUOTED.exec(typed)?.[1];
	return { text: text ?? typed, isExact: text !== undefined };
}

/** Texts by key as a list. All languages have tens of thousands, so it is made once. */
export const entriesOf = (texts: Record<string, string>): Entry[] =>
	Object.entries(texts).map(([key, value]) => ({ key, value }));

/** What keys are found by. */
interface Index {
	defaults: readonly Entry[];
	/** The same, each with its key before it. */
	named: readonly Entry[];
	/** In each language what was saved, then what is served. */
	others: readonly Iterable<Entry>[];
}

/** The default texts as the matcher reads them. */
export const namedOf = (defaults: readonly Entry[]): Entry[] =>
	defaults.map(({ key, value }) => ({ key, value: `${key} ${value}` }));

/** The keys with this text in them, or in one of their texts, in alphabetical order. */
function holding(text: string, { defaults, others }: Index): string[] {
	const sought = text.toLowerCase();
	const holds = (it: string) => it.toLowerCase().includes(sought);
	const found = new Set<string>();
	for (const { key } of defaults) if (holds(key)) found.add(key);
	for (const entries of [defaults, ...others])
		for (const { key, value } of entries)
			if (!found.has(key) && value && holds(value)) found.add(key);
	return [...found].sort();
}

/** The keys that resemble a text, or of which one text does, the closest first. */
function resembling(text: string, { named, others }: Index): string[] {
	const scores = new Map<string, number>();
	// All of them: without limit and threshold it gives the ten best.
	const options = { key: "value", limit: 0, threshold: 0 };
	for (const { obj, score } of go(text, named, options))
		scores.set(obj.key, score);
	for (const entries of others)
		for (const { key, value } of entries) {
			// The matcher reads letters with accents as plain ones.
			const score = scores.has(key) ? 0 : (single(text, value)?.score ?? 0);
			if (score > 0) scores.set(key, score);
		}
	return [...scores].sort(([, a], [, b]) => b - a).map(([key]) => key);
}

/** The keys that a query finds by their names, by their default texts or by those of any language. */
export function search(query: string, index: Index): string[] {
	const { text, isExact } = wantedIn(query);
	if (text.length < SHORTEST) return index.defaults.map(({ key }) => key);
	return isExact ? holding(text, index) : resembling(text, index);
}

/**
 * Has the matcher read texts while nobody waits: those of all languages take it longer than people want
 * to wait for their first search.
 */
export async function readAhead(lists: readonly Entry[][]): Promise<void> {
	for (const entries of lists) {
		await idle();
		for (const { value } of entries) single(value.slice(0, 1), value);
	}
}

/** Frees what the matcher has kept of all texts. */
export const forget = cleanup;
