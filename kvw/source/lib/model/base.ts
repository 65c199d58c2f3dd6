// biome-ignore-all lint/complexity/noThisInStatic: a static operation is that of the class it is called on
import { config } from "../../services/config";
import { noteMerge } from "./late";
import { toClassName } from "./names";
import { loadOf } from "./on-demand";
import {
	append,
	changed,
	follow,
	type Hidden,
	hidden,
	modelsOf,
	recordsBy,
	revealHidden,
	type Store,
	storeFor,
	storeOf,
	takeOut,
	touch,
} from "./store";
import type { Answer, Key, Models } from "./types";

type Made<R> = new () => R;

const toKey = (id: unknown): Key =>
	(config.models.primaryKey.type(id) as Key) || -1;

/** Finds out how a server's field of this name reaches the records of a class. */
function learn(store: Store, name: string): "plain" | "assign" | "skip" {
	let prototype: object | null = store.owner.prototype;
	let member: PropertyDescriptor | undefined;
	while (prototype && !member) {
		member = Object.getOwnPropertyDescriptor(prototype, name);
		prototype = Object.getPrototypeOf(prototype) as object | null;
	}
	const isTaken =
		name === "__proto__" ||
		(member &&
			!member.set &&
			(member.get || typeof member.value === "function"));
	if (isTaken)
		console.warn(
			`${store.owner.className}: the field "${name}" of the server is skipped, the class has its own.`,
		);
	const way = isTaken ? "skip" : member ? "assign" : "plain";
	store.ways.set(name, way);
	return way;
}

/** Copies data onto a record: what its class knows goes through the setters. */
function merge(
	store: Store,
	record: Base<object>,
	id: Key,
	data: object,
	isNew: boolean,
): void {
	const fields = record as unknown as Record<string, unknown>;
	const { name: primaryKey } = config.models.primaryKey;
	const { ways } = store;
	const newer = noteMerge(record, data);
	let isChanged = false;
	for (const name of Object.keys(data)) {
		if (newer?.has(name)) continue;
		const way = ways.get(name) ?? learn(store, name);
		if (way === "skip") continue;
		const value =
			name === primaryKey ? id : (data as Record<string, unknown>)[name];
		if (way === "plain" && !isNew) {
			if (fields[name] === value && name in fields) continue;
			isChanged = true;
		}
		fields[name] = value;
	}
	if (isChanged) touch(store, record);
}

/** A listener that fails keeps neither the others nor the rest of the data from arriving. */
function tell(record: Base<object>): void {
	for (const callback of hidden(record).subscribers ?? []) {
		try {
			callback(record);
		} catch (error) {
			console.error(error);
		}
	}
}

/** A field without `declare` would lie on every record, over the relation or getter of its name. */
function checkFields(record: Base<object>): void {
	for (const name of Object.keys(record))
		if (name in Object.getPrototypeOf(record))
			throw new Error(
				`${(record.constructor as typeof Base).className}.${name} must be written with "declare".`,
			);
}

/** A copy of plain data; values such as dates are shared. */
function copied(value: unknown): unknown {
	if (Array.isArray(value)) return value.map(copied);
	if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value;
	return Object.fromEntries(
		Object.entries(value).map(([name, item]) => [name, copied(item)]),
	);
}

/**
 * The base class of every record. A record holds the server's fields as its own, and reaches other
 * records through the foreign keys among them.
 *
 * `Records` names the API whose classes its relations and answers lead to.
 */
export class Base<Records extends object = GameRecords> {
	/** Only for the compiler: the classes of this record's API. */
	declare readonly $records?: Records;

	static className = "Base";
	/** The API root of the class; the game API for a class without a resource. */
	static root?: string;
	/** The plural name in answers, such as `fantasyTeams`. */
	static tableName: string;
	/** Names of the typed and derived fields that are sent with a record. */
	static properties?: string[];

	#hidden: Hidden = {};

	static {
		revealHidden((record) => record.#hidden);
	}

	/** A positive id is stored on the server; a negative one is that of an unsaved record. */
	declare id: number;
	/** Set while the record is being saved. */
	declare $isSubmitting?: boolean;

	constructor() {
		storeFor(this).version++;
	}

	/** Runs when the record has its data and its id. */
	created?(): void;

	/** Every record of the class in the order of creation. */
	static get all(): Base<object>[] {
		return storeOf(this).all;
	}

	/** Every record of the class by id, those included that lists leave out. */
	static get instances(): Map<Key, Base<object>> {
		return storeOf(this).instances;
	}

	/** The records whose field has this value, in the order of creation; the list is not the caller's. */
	static by<R extends Base<object>>(
		this: Made<R>,
		field: keyof R & string,
		value: unknown,
	): readonly R[];
	static by(field: string, value: unknown): unknown {
		return recordsBy(storeOf(this), field, value);
	}

	/** The classes of the same API by name. */
	static get models(): Models<GameRecords> {
		return modelsOf(this) as unknown as Models<GameRecords>;
	}

	/** Counts the records made and removed. */
	static get version(): number {
		return storeOf(this).version;
	}

	/** The record of an id, made if need be; data is merged into it. */
	static instance<R>(this: Made<R>, id?: Key | null, data?: object): R;
	static instance<R>(
		this: Made<R>,
		ids: readonly Key[],
		data?: readonly object[],
	): R[];
	static instance(id?: unknown, data?: object): unknown {
		const owner = this as unknown as typeof Base<object>;
		if (Array.isArray(id))
			return id.map((item: Key, place) =>
				owner.instance(item, (data as object[] | undefined)?.[place]),
			);
		const store = storeOf(owner);
		const key = toKey(id);
		const known = store.instances.get(key);
		if (known) {
			if (data) {
				merge(store, known, key, data, false);
				tell(known);
			}
			return known;
		}
		const record = new owner();
		if (store.created === 0) checkFields(record);
		// Its own data may name it again.
		store.instances.set(key, record);
		try {
			if (data) merge(store, record, key, data, true);
		} catch (error) {
			store.instances.delete(key);
			throw error;
		}
		append(store, record);
		config.setId(record, key);
		record.created?.();
		return record;
	}

	/** Turns data, an id or a list of them into shared records; without data a new, unsaved one. */
	static create<R, D extends object | Key | null | undefined = undefined>(
		this: Made<R>,
		data?: D,
	): D extends readonly unknown[] ? R[] : R;
	static create(data?: unknown): unknown {
		const owner = this as unknown as typeof Base<object>;
		if (Array.isArray(data)) {
			for (let place = 0; place < data.length; place++)
				data[place] = owner.create(data[place]);
			return data;
		}
		if (data instanceof Base) return data;
		const { name } = config.models.primaryKey;
		const fields = typeof data === "object" ? (data ?? {}) : { [name]: data };
		const id = config.getId(fields) ?? -(storeOf(owner).version + 1);
		return owner.instance(id, fields);
	}

	/**
	 * Replaces the collections of an answer, or of a socket message, by shared records. Where a service
	 * says `null` in the place of some, it has none, and nobody need tell that from a missing key.
	 */
	static resolve<R extends Base<object>>(
		this: Made<R>,
		answer: object,
	): Answer<NonNullable<R["$records"]>>;
	static resolve(answer: object): unknown {
		const models = modelsOf(this);
		const values = answer as Record<string, unknown>;
		for (const key of Object.keys(values)) {
			const value = values[key];
			const className = toClassName(key);
			const found = models[className];
			if (found && (value === null || value === undefined)) delete values[key];
			else if (found) values[key] = found.create(value as Key);
			else if (loadOf(models, className)) {
				// A live message can't wait. Raw data would pass for records.
				console.warn(`${className} isn't loaded, so "${key}" is left out.`);
				delete values[key];
			}
		}
		return answer;
	}

	/** Takes the record out of all lists and relations; its id still finds it. */
	remove(): void {
		takeOut(storeFor(this), this);
	}

	/**
	 * A throw-away copy for forecasts and drafts: it has an id of its own that finds it, but stands in
	 * no list and no relation.
	 */
	copy(changes: object = {}): this {
		const store = storeFor(this);
		const id = -(store.version + 1);
		const record = new store.owner() as this;
		const { name: primaryKey } = config.models.primaryKey;
		store.instances.set(id, record);
		hidden(record).kept = copied(hidden(this).kept) as Hidden["kept"];
		for (const [name, value] of Object.entries(this))
			if (name !== primaryKey && name !== "$isSubmitting")
				Reflect.set(record, name, copied(value));
		merge(store, record, id, changes, false);
		config.setId(record, id);
		return record;
	}

	/** The record as it is sent: its own fields, and those that the class lists in `properties`. */
	toJSON(): Record<string, unknown> {
		const json = { ...this } as Record<string, unknown>;
		for (const name of (this.constructor as typeof Base).properties ?? [])
			json[name] = Reflect.get(this, name);
		return json;
	}

	/** The id: records serve as keys of maps. */
	toString(): string {
		return String(config.getId(this) ?? "");
	}

	/** Calls back at once and after each later merge of data, until the returned function is called. */
	subscribe(callback: (record: this) => void): () => void {
		const state = hidden(this);
		state.subscribers ??= new Set();
		const { subscribers } = state;
		const added = callback as (record: Base<object>) => void;
		subscribers.add(added);
		callback(this);
		return () => subscribers.delete(added);
	}
}

// Dates and the like are new objects at every conversion.
const isSame = (a: unknown, b: unknown) =>
	Object.is(a, b) ||
	(typeof a === "object" &&
		typeof b === "object" &&
		a !== null &&
		b !== null &&
		typeof a.valueOf() === "number" &&
		a.valueOf() === b.valueOf());

/** A value that a class keeps of a record apart from its fields; it is not sent. */
export const kept = <T>(record: Base<object>, name: string): T | undefined =>
	hidden(record).kept?.[name] as T | undefined;

/** Keeps such a value. */
export function keep(record: Base<object>, name: string, value: unknown): void {
	const state = hidden(record);
	state.kept ??= {};
	const before = state.kept[name];
	state.kept[name] = value;
	if (!isSame(before, value)) changed(record, name, before, value);
}

type RevisionName = {
	[N in keyof GameRecords & string]: N | `${N}.${string}`;
}[keyof GameRecords & string];

const parts = new Map<string, [className: string, field?: string]>();

// Asked for each row of a list.
function partsOf(name: string): [className: string, field?: string] {
	let known = parts.get(name);
	if (!known) {
		const [className = "", field] = name.split(".");
		known = [className, field];
		parts.set(name, known);
	}
	return known;
}

/**
 * A number that rises with everything that happens to the records of the named classes: made,
 * removed, merged into, keys and typed fields assigned. Of other fields a name such as
 * "SeasonPrice.price" has the assignments count too.
 */
export function revision(
	record: Base<object>,
	...names: RevisionName[]
): number {
	const models = modelsOf(record.constructor as typeof Base);
	let sum = 0;
	for (const name of names) {
		const [className, field] = partsOf(name);
		const owner = models[className];
		if (!owner) continue;
		const store = storeOf(owner);
		if (field) follow(store, field);
		sum += store.revision;
	}
	return sum;
}
