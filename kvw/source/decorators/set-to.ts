/*
 * Gives a class accessors that pass named fields on to a related record or object. Reading makes
 * nothing: without the relation the value is undefined. Writing makes the relation if need be,
 * then touches the owner in its store.
 */
import type { Base } from "../lib/model/base";
import { toClassName } from "../lib/model/names";
import { type AnyRecord, define, type Relay } from "../lib/model/relations";
import { modelsOf, storeFor, touch } from "../lib/model/store";

function make(record: AnyRecord, relation: string): object {
	const found = modelsOf(record.constructor as typeof Base<object>)[
		toClassName(relation)
	];
	Reflect.set(record, relation, found ? found.create() : {});
	// Read back, so the caller writes to what the relation really holds after the assignment.
	return Reflect.get(record, relation) as object;
}

/**
 * Fields that are kept in a related record or object, which is made at the first write if need be.
 */
export function setTo<const R extends string, const Names extends string>(
	relation: R,
	names: readonly Names[],
) {
	return <C extends abstract new (...args: never[]) => Relay<R, Names>>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		for (const name of names)
			define(owner, name, {
				get() {
					const related = Reflect.get(this, relation) as object | undefined;
					return related ? Reflect.get(related, name) : undefined;
				},
				set(value) {
					const related =
						(Reflect.get(this, relation) as object | undefined) ??
						make(this, relation);
					// An equal value touches nothing, but undefined is still written where the
					// field doesn't exist yet.
					if (Reflect.get(related, name) === value && name in related) return;
					Reflect.set(related, name, value);
					touch(storeFor(this), this);
				},
			});
	};
}
