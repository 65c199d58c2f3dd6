import { config } from "../../services/config";
import { memoize } from "../memoize";
import type { Base } from "./base";
import { decapitalize, foreignKey, toClassName } from "./names";
import {
	drop,
	modelsOf,
	recordsBy,
	type Store,
	storeFor,
	storeOf,
	touch,
} from "./store";
import type { Declares, Related, Target } from "./types";

export type AnyRecord = Base<object>;
type AnyClass = typeof Base<object>;
type Accessors = {
	get(this: AnyRecord): unknown;
	set?(this: AnyRecord, value: unknown): void;
};

/** Gives the records of a class a member that is none of their own fields. */
export function define(
	owner: object,
	name: string,
	accessors: Accessors,
): void {
	Object.defineProperty((owner as AnyClass).prototype, name, {
		configurable: true,
		...accessors,
	});
}

/** The class of a name in a record's own API. */
function classFor(record: AnyRecord, className: string): AnyClass {
	const found = modelsOf(record.constructor as AnyClass)[className];
	if (!found) throw new Error(`There is no record class "${className}".`);
	return found;
}

const classNameOf = (relation: string, target?: Target): string =>
	(typeof target === "object" ? target.className : target) ??
	toClassName(relation);

const isEmpty = (key: unknown) =>
	key === undefined || key === null || key === 0 || key === "";

/**
 * One record, or a list of them, by the key that this record holds: in the relation's name followed
 * by "Id", or in the field given as `foreign`. What isn't loaded yet is an empty record with that id.
 */
export function belongsTo<
	const N extends string,
	const T extends Target | undefined = undefined,
>(name: N, target?: T) {
	const className = classNameOf(name, target);
	const key = typeof target === "object" ? target.foreign : `${name}Id`;
	return <
		C extends Declares<{
			[K in N]: Related<N, T> | Related<N, T>[] | undefined;
		}>,
	>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void =>
		define(owner, name, {
			get() {
				const id = Reflect.get(this, key);
				if (isEmpty(id)) return undefined;
				return classFor(this, className).instance(id);
			},
			set(value) {
				if (value === undefined || value === null) {
					drop(this, key);
					return;
				}
				const related = classFor(this, className).create(value as AnyRecord);
				const id = config.getId(related);
				if (Reflect.get(this, key) === id) return;
				Reflect.set(this, key, id);
				touch(storeFor(this), this);
			},
		});
}

/** The target's store, and the field of its records that points to this record's class. */
function pointing(
	record: AnyRecord,
	className: string,
	target?: Target,
): [Store, string] {
	const key =
		typeof target === "object"
			? target.foreign
			: foreignKey((record.constructor as AnyClass).className);
	return [storeOf(classFor(record, className)), key];
}

function point(related: AnyRecord, key: string, record: AnyRecord): void {
	if (Reflect.get(related, key) === record.id) return;
	Reflect.set(related, key, record.id);
	touch(storeFor(record), record);
}

/** The first record of the target class that points to this one. */
export function hasOne<
	const N extends string,
	const T extends Target | undefined = undefined,
>(name: N, target?: T) {
	const className = classNameOf(name, target);
	const memo = `relation ${name}`;
	return <C extends Declares<{ [K in N]: Related<N, T> | undefined }>>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void =>
		define(owner, name, {
			get() {
				const [store, key] = pointing(this, className, target);
				return memoize(
					memo,
					this,
					store.lists,
					() => recordsBy(store, key, this.id)[0],
				);
			},
			set(value) {
				if (value === undefined || value === null) return;
				const [, key] = pointing(this, className, target);
				const related = classFor(this, className).create(value as AnyRecord);
				point(related, key, this);
			},
		});
}

/** Every record of the target class that points to this one, in the order of creation. */
export function hasMany<
	const N extends string,
	const T extends Target | undefined = undefined,
>(name: N, target?: T) {
	const className = classNameOf(name, target);
	const memo = `relation ${name}`;
	return <C extends Declares<{ [K in N]: Related<N, T>[] }>>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void =>
		define(owner, name, {
			get() {
				const [store, key] = pointing(this, className, target);
				return memoize(memo, this, store.lists, () => [
					...recordsBy(store, key, this.id),
				]);
			},
			set(value) {
				const [, key] = pointing(this, className, target);
				// The list stays the giver's: only its elements become records.
				const given = [...((value ?? []) as AnyRecord[])];
				const records = classFor(this, className).create(given);
				for (const record of records) point(record, key, this);
			},
		});
}

/**
 * What the records of another relation hold, as one list: `through("matchInCollections",
 * "realMatches")` reads `realMatch` of each, `through("realMatches", ["realPlayerMatchStats"])` the
 * list of that name.
 */
export function through<
	const R extends string,
	const N extends string,
	const T extends string | undefined = undefined,
>(relation: R, name: N | readonly [N], target?: T) {
	const isList = typeof name !== "string";
	const plural = (isList ? name[0] : name) as N;
	const field = isList ? plural : decapitalize(toClassName(plural));
	const className = target ?? toClassName(plural);
	const memo = `relation ${plural}`;
	return <
		C extends Declares<
			{ readonly [K in R]: unknown } & { readonly [K in N]: Related<N, T>[] }
		>,
	>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void =>
		define(owner, plural, {
			get() {
				const { lists } = storeOf(classFor(this, className));
				// A related class that changes gives another list.
				const records = Reflect.get(this, relation) as AnyRecord[] | undefined;
				return memoize(memo, this, [lists, records], () =>
					(records ?? []).flatMap(
						(record) => Reflect.get(record, field) as unknown,
					),
				);
			},
		});
}

export type Relay<R extends string, Names extends string> = {
	readonly [K in R | Names]: unknown;
};

/** Fields that show those of a related record or object; they can't be assigned. */
export function getFrom<const R extends string, const Names extends string>(
	relation: R,
	names: readonly Names[],
) {
	return <C extends Declares<Relay<R, Names>>>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		for (const name of names)
			define(owner, name, {
				get() {
					const related = Reflect.get(this, relation) as object | undefined;
					return related ? Reflect.get(related, name) : undefined;
				},
			});
	};
}
