/**
 * Keeps late answers from undoing what came after their request was sent. As long as requests are in
 * flight, every merge is noted; an answer then leaves alone the fields that newer data has set.
 */

/** Where data comes from. */
export interface Source {
	kind: "read" | "write" | "live";
	/** Moments, counted in events: when the request was sent, when its data was merged. */
	sent: number;
	merged: number;
}

interface Note {
	data: object;
	source: Source;
}

let moment = 0;
let current: Source | undefined;
const inFlight = new Set<Source>();
const notes = new Map<object, Note[]>();

export function send(kind: "read" | "write"): Source {
	const source = { kind, sent: ++moment, merged: 0 };
	inFlight.add(source);
	return source;
}

/** The request has come to its end: with its data merged, or with none. */
export function settle(source: Source): void {
	inFlight.delete(source);
	if (inFlight.size === 0) notes.clear();
}

/** Merges what `merge` merges as the data of this request. */
export function mergeAs<T>(source: Source, merge: () => T): T {
	const outer = current;
	current = source;
	source.merged = ++moment;
	try {
		return merge();
	} finally {
		current = outer;
		settle(source);
	}
}

function isNewer(known: Source, source: Source): boolean {
	if (known === source || source.kind === "live") return false;
	// Of two requests of a kind the one sent last knows better. A read may have seen the state before
	// a write, whose answer therefore counts from its arrival.
	if (known.kind === source.kind) return known.sent > source.sent;
	if (known.kind === "read") return false;
	return known.merged > source.sent;
}

/** Notes the merge of data into a record; gives the names of the fields that are to stay. */
export function noteMerge(
	record: object,
	data: object,
): Set<string> | undefined {
	const others = inFlight.size - (current && inFlight.has(current) ? 1 : 0);
	if (!others && !notes.size) return undefined;
	const known = notes.get(record);

	const source = current ?? { kind: "live", sent: ++moment, merged: moment };
	const newer = known?.filter((note) => isNewer(note.source, source));
	const note = { data, source };
	if (known) known.push(note);
	else notes.set(record, [note]);
	return newer?.length
		? new Set(newer.flatMap(({ data }) => Object.keys(data)))
		: undefined;
}
