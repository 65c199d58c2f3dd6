import { Memory } from "./memory";
import type { Entry } from "./records";
import { refuse } from "./refusal";

/** Ids below are free for records that the sample data number themselves. */
const FIRST_ID = 1001;

type Indexes<T> = Map<keyof T, Map<unknown, T[]>>;

/** The records of one resource, in the order in which they were added. */
export class Collection<T extends Entry> implements Iterable<T> {
	/** The record's name, as in `<record>.not_found`. */
	readonly #record: string;
	readonly #rows = new Map<number, T>();
	#indexes: Indexes<T> = new Map();
	#nextId = FIRST_ID;
	#kept?: { rows: Memory<T>[]; indexes: Indexes<T>; nextId: number };
	/** Since then records have come, gone, or moved to other places of an index. */
	#isReordered = false;

	constructor(record: string) {
		this.#record = record;
	}

	get size(): number {
		return this.#rows.size;
	}

	[Symbol.iterator](): Iterator<T> {
		return this.#rows.values();
	}

	/** The id that the next record gets: for whoever adds thousands at once. */
	get nextId(): number {
		return this.#nextId;
	}

	/** Stores a record: this very object when it has an `id`, else a copy with the next one. */
	add(record: Omit<T, "id"> & { id?: number }): T {
		const { id = this.#nextId } = record;
		if (this.#rows.has(id)) {
			throw new Error(`two records ${this.#record} with the id ${id}`);
		}
		const row = (record.id === id ? record : { id, ...record }) as T;
		row.id = id;
		this.#nextId = Math.max(this.#nextId, id + 1);
		this.#rows.set(id, row);
		this.#isReordered = true;
		for (const [field, index] of this.#indexes) {
			insert(index, row[field], row);
		}
		return row;
	}

	get(id: number | null | undefined): T | undefined {
		return id == null ? undefined : this.#rows.get(id);
	}

	/** As `get`, but ends the call with "not found". */
	need(id: number | null | undefined): T {
		return this.get(id) ?? refuse(`${this.#record}.not_found`, {}, 404);
	}

	all(): T[] {
		return [...this.#rows.values()];
	}

	find(test: (row: T) => boolean): T | undefined {
		for (const row of this) if (test(row)) return row;
		return undefined;
	}

	filter(test: (row: T) => boolean): T[] {
		return this.all().filter(test);
	}

	/** The records with this value in a field: indexed, for keys that many calls ask for. */
	where<K extends keyof T>(field: K, value: T[K]): readonly T[] {
		let index = this.#indexes.get(field);
		if (!index) {
			index = new Map();
			for (const row of this) insert(index, row[field], row);
			this.#indexes.set(field, index);
		}
		return index.get(value) ?? [];
	}

	/** Changes a record in place. Fields that `where` asks for are changed only here. */
	patch(row: T, changes: Partial<T>): T {
		for (const [field, index] of this.#indexes) {
			if (!(field in changes) || changes[field] === row[field]) continue;
			drop(index, row[field], row);
			insert(index, changes[field], row);
			this.#isReordered = true;
		}
		return Object.assign(row, changes);
	}

	remove(row: T): void {
		if (!this.#rows.delete(row.id)) return;
		for (const [field, index] of this.#indexes) drop(index, row[field], row);
		this.#isReordered = true;
	}

	/** Drops all records. Other records may still name them: their ids are not given again. */
	empty(): void {
		this.#rows.clear();
		this.#indexes.clear();
		this.#isReordered = true;
	}

	/** As new: ids begin again, too. */
	clear(): void {
		this.empty();
		this.#nextId = FIRST_ID;
	}

	/** Keeps the records as they are now, for `restore`. */
	keep(): void {
		this.#kept = {
			rows: this.all().map((row) => new Memory(row)),
			indexes: copy(this.#indexes),
			nextId: this.#nextId,
		};
		this.#isReordered = false;
	}

	/** Puts back what was kept: the same records, with the same fields, in the same order. */
	restore(): void {
		if (!this.#kept) return;
		const { rows, indexes, nextId } = this.#kept;
		for (const memory of rows) memory.recall();
		if (this.#isReordered) {
			this.#rows.clear();
			for (const { object } of rows) this.#rows.set(object.id, object);
			this.#indexes = copy(indexes);
			this.#nextId = nextId;
			this.#isReordered = false;
		}
		// Whoever asks first makes an index, as with new data.
		for (const field of this.#indexes.keys())
			if (!indexes.has(field)) this.#indexes.delete(field);
	}
}

const copy = <T>(indexes: Indexes<T>): Indexes<T> =>
	new Map(
		[...indexes].map(([field, index]) => [
			field,
			new Map([...index].map(([value, rows]) => [value, [...rows]])),
		]),
	);

function insert<T>(index: Map<unknown, T[]>, value: unknown, row: T): void {
	const rows = index.get(value);
	if (rows) rows.push(row);
	else index.set(value, [row]);
}

function drop<T>(index: Map<unknown, T[]>, value: unknown, row: T): void {
	const rows = index.get(value);
	// A new list: a caller may still walk the old one.
	if (rows) {
		index.set(
			value,
			rows.filter((other) => other !== row),
		);
	}
}
