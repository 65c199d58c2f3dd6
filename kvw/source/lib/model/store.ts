import { config } from "../../services/config";
import type { Base } from "./base";
import { noteChange } from "./changes";
import type { Key } from "./types";

/** What is known of one record besides its fields; never copied, never sent. */
export interface Hidden {
	/** Place in the order of creation; none before the record stands in its class's list. */
	order?: number;
	/** Values of followed fields. */
	followed?: Record<string, unknown>;
	/** Values of typed fields and of what a class keeps to itself. */
	kept?: Record<string, unknown>;
	memos?: Map<string, { version: unknown; value: unknown }>;
	subscribers?: Set<(record: Base<object>) => void>;
}

/** How a server's field of one name reaches a record. */
type Way = "plain" | "assign" | "skip";

type AnyRecord = Base<object>;
type AnyClass = typeof Base<object>;

/** Everything that is kept of one record class. */
export interface Store {
	owner: AnyClass;
	/** Every record in the order of creation. */
	all: AnyRecord[];
	instances: Map<Key, AnyRecord>;
	/** Raised by every record made or removed. */
	version: number;
	/** Raised whenever `all` or an index changes: what lists of records are copied for. */
	lists: number;
	/** Raised by every change that a derived value may depend on. */
	revision: number;
	/** Records by foreign key, each list in the order of creation. */
	indexes: Map<string, Map<unknown, AnyRecord[]>>;
	followed: Set<string>;
	ways: Map<string, Way>;
	created: number;
}

let hiddenOf: (record: AnyRecord) => Hidden;

/** `Base` hands over the only way to a record's hidden part. */
export function revealHidden(reveal: typeof hiddenOf): void {
	hiddenOf = reveal;
}

export const hidden = (record: AnyRecord): Hidden => hiddenOf(record);

const STORE = Symbol("store");

export function storeOf(owner: AnyClass): Store {
	const held = Reflect.get(owner, STORE) as Store | undefined;
	// A class inherits its parent's property, but not its records.
	if (held?.owner === owner) return held;
	const store: Store = {
		owner,
		all: [],
		instances: new Map(),
		version: 0,
		lists: 0,
		revision: 0,
		indexes: new Map(),
		followed: new Set(),
		ways: new Map(),
		created: 0,
	};
	Object.defineProperty(owner, STORE, { value: store });
	return store;
}

export const storeFor = (record: AnyRecord): Store =>
	storeOf(record.constructor as AnyClass);

// --- registry -------------------------------------------------------------------------------

const registries = new Map<string, Record<string, AnyClass>>();

/** The record classes of an API root by name; a class without a resource belongs to the game API. */
export function modelsOf(owner: { root?: string }): Record<string, AnyClass> {
	const root = owner.root ?? config.root ?? "";
	let models = registries.get(root);
	if (!models) {
		models = Object.create(null) as Record<string, AnyClass>;
		registries.set(root, models);
	}
	return models;
}

// --- index by foreign key -------------------------------------------------------------------

/** Where a record of this place stands, or would stand, in a list ordered by creation. */
function placeIn(list: AnyRecord[], order: number): number {
	let low = 0;
	let high = list.length;
	while (low < high) {
		const middle = (low + high) >> 1;
		if ((hidden(list[middle] as AnyRecord).order as number) < order)
			low = middle + 1;
		else high = middle;
	}
	return low;
}

function file(
	index: Map<unknown, AnyRecord[]>,
	key: unknown,
	record: AnyRecord,
	order: number,
): void {
	if (key === undefined || key === null) return;
	const list = index.get(key);
	if (!list) index.set(key, [record]);
	else if ((hidden(list[list.length - 1] as AnyRecord).order as number) < order)
		list.push(record);
	else list.splice(placeIn(list, order), 0, record);
}

function unfile(
	index: Map<unknown, AnyRecord[]>,
	key: unknown,
	record: AnyRecord,
	order: number,
): void {
	const list = index.get(key);
	if (!list) return;
	const place = placeIn(list, order);
	if (list[place] !== record) return;
	if (list.length === 1) index.delete(key);
	else list.splice(place, 1);
}

function indexOf(store: Store, name: string): Map<unknown, AnyRecord[]> {
	let index = store.indexes.get(name);
	if (index) return index;
	follow(store, name);
	index = new Map();
	for (const record of store.all)
		file(
			index,
			Reflect.get(record, name),
			record,
			hidden(record).order as number,
		);
	store.indexes.set(name, index);
	return index;
}

const none: readonly AnyRecord[] = [];

/** The records whose field has this value, in the order of creation. The list is not the caller's. */
export const recordsBy = (
	store: Store,
	field: string,
	value: unknown,
): readonly AnyRecord[] => indexOf(store, field).get(value) ?? none;

/** Puts a complete record at the end of its class's list. */
export function append(store: Store, record: AnyRecord): void {
	const order = store.created++;
	hidden(record).order = order;
	store.all.push(record);
	store.lists++;
	store.revision++;
	for (const [name, index] of store.indexes)
		file(index, Reflect.get(record, name), record, order);
}

/** Has derived values computed again, and whoever shows the record told of its change. */
export function touch(store: Store, record: AnyRecord): void {
	store.revision++;
	noteChange(record);
}

export function takeOut(store: Store, record: AnyRecord): void {
	store.version++;
	store.lists++;
	touch(store, record);
	const state = hidden(record);
	const order = state.order;
	if (order === undefined) return;
	const place = placeIn(store.all, order);
	// Somebody may have sorted the list.
	const isThere = store.all[place] === record;
	store.all.splice(isThere ? place : store.all.indexOf(record), 1);
	for (const [name, index] of store.indexes)
		unfile(index, Reflect.get(record, name), record, order);
	state.order = undefined;
}

// --- followed fields ------------------------------------------------------------------------

/** Tells the class that a field of one of its records got another value. */
export function changed(
	record: AnyRecord,
	name: string,
	before: unknown,
	now: unknown,
): void {
	const store = storeFor(record);
	touch(store, record);
	const index = store.indexes.get(name);
	const { order } = hidden(record);
	if (!index || order === undefined) return;
	unfile(index, before, record, order);
	file(index, now, record, order);
	store.lists++;
}

/**
 * Follows the assignments to a field, so that the index and derived values learn of them. The field
 * stays a record's own: it is listed, copied and sent like any other.
 */
export function follow(store: Store, name: string): void {
	if (store.followed.has(name)) return;
	store.followed.add(name);
	// A typed field or a relation tells of its changes itself.
	if (name in store.owner.prototype) return;

	const own: PropertyDescriptor & ThisType<AnyRecord> = {
		configurable: true,
		enumerable: true,
		get() {
			return hidden(this).followed?.[name];
		},
		set(value) {
			const state = hidden(this);
			state.followed ??= {};
			const before = state.followed[name];
			if (before === value) return;
			state.followed[name] = value;
			changed(this, name, before, value);
		},
	};
	const first: PropertyDescriptor & ThisType<AnyRecord> = {
		configurable: true,
		get: () => undefined,
		set(value) {
			Object.defineProperty(this, name, own);
			Reflect.set(this, name, value);
		},
	};
	for (const record of new Set([...store.all, ...store.instances.values()])) {
		if (!Object.hasOwn(record, name)) continue;
		const state = hidden(record);
		state.followed ??= {};
		state.followed[name] = Reflect.get(record, name);
		Object.defineProperty(record, name, own);
	}
	Object.defineProperty(store.owner.prototype, name, first);
	store.ways.delete(name);
}

/** Takes a field away from a record. */
export function drop(record: AnyRecord, name: string): void {
	if (!Object.hasOwn(record, name)) return;
	Reflect.set(record, name, undefined);
	Reflect.deleteProperty(record, name);
	touch(storeFor(record), record);
}
