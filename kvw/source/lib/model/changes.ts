/**
 * Tells whoever shows records that some have changed. It stands apart from the record classes, so
 * that elements can listen without loading those.
 */

type Listener = (records: ReadonlySet<object>) => void;

const listeners = new Set<Listener>();
let changes = new Set<object>();

/** Tells at once what is waiting to be told. */
export function tellChanges(): void {
	if (changes.size === 0) return;
	const records = changes;
	changes = new Set();
	for (const listener of [...listeners]) {
		try {
			listener(records);
		} catch (error) {
			console.error(error);
		}
	}
}

/** Notes that a record has changed; as long as nobody listens, nothing is kept. */
export function noteChange(record: object): void {
	if (listeners.size === 0) return;
	if (changes.size === 0) queueMicrotask(tellChanges);
	changes.add(record);
}

/**
 * Calls back with the records that have changed, until the returned function is called. What changes
 * in one go is told at once, right after it: an answer or a live message is one call.
 *
 * A record counts as changed when data that differ are merged into it, when a typed field, a foreign
 * key or a relation is assigned, and when it is removed. Plain fields that the page itself assigns
 * don't count, nor does what happens to the records that it leads to.
 */
export function onRecordsChanged(listener: Listener): () => void {
	listeners.add(listener);
	return () => {
		listeners.delete(listener);
	};
}
