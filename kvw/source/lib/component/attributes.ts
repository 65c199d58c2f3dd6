import type { ComponentElement } from "./element";

/** A class of records: an attribute of this type holds an id and gives the shared record. */
export interface RecordClass<T = unknown> {
	new (): T;
	instance(id: string): T;
}

/** What an attribute may hold; a list of records is declared with `List`. */
export type AttributeType =
	| BooleanConstructor
	| NumberConstructor
	| StringConstructor
	| RegExpConstructor
	| ObjectConstructor
	| ArrayConstructor
	| typeof JSON
	| RecordClass
	| ListType;

/** Made by `List`: turns a text of ids into records. */
export type ListType<T = unknown> = (text: string) => T[];

/** The type that a property of an attribute type reads as. */
export type ValueOf<T> = T extends BooleanConstructor
	? boolean
	: T extends NumberConstructor
		? number | undefined
		: T extends StringConstructor | ObjectConstructor
			? string | undefined
			: T extends RegExpConstructor
				? RegExp | undefined
				: T extends ArrayConstructor
					? readonly unknown[] | undefined
					: T extends RecordClass<infer R>
						? R | undefined
						: T extends ListType<infer R>
							? R[] | undefined
							: unknown;

export type CamelCase<Name extends string> =
	Name extends `${infer First}-${infer Rest}`
		? `${First}${Capitalize<CamelCase<Rest>>}`
		: Name;

/** A component class, as its decorators receive it. */
export type ComponentClass<T = object> = abstract new (
	...values: never[]
) => ComponentElement & T;

/** One declared attribute. */
export interface Declaration {
	/** As written in the declaration, which the `changed` hook receives. */
	name: string;
	property: string;
	type: AttributeType;
}

export const camelCase = (name: string): string =>
	name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());

const plain: ReadonlySet<AttributeType> = new Set<AttributeType>([
	Boolean,
	Number,
	String,
	RegExp,
	Object,
	Array,
	JSON,
]);

/** The properties that read as a record, or as a list of them. */
export const recordProperties = (
	attributes: ReadonlyMap<string, Declaration>,
): string[] =>
	[...attributes.values()]
		.filter(({ type }) => !plain.has(type))
		.map(({ property }) => property);

const isRecordClass = (type: AttributeType): type is RecordClass =>
	typeof (type as RecordClass).instance === "function";

function parse(text: string, type: AttributeType): unknown {
	if (type === JSON || type === Array)
		return text && text !== "undefined" && text !== "null"
			? JSON.parse(text)
			: undefined;
	if (isRecordClass(type)) return type.instance(text);
	if (type === Number) return Number(text);
	if (type === RegExp) return new RegExp(text);
	if (type === String || type === Object) return text;
	return (type as ListType)(text);
}

function read(element: Element, name: string, type: AttributeType): unknown {
	const text = element.getAttribute(name);
	if (type === Boolean) return text !== null && text !== "false";
	return text === null ? undefined : parse(text, type);
}

function write(
	element: Element,
	name: string,
	type: AttributeType,
	value: unknown,
): void {
	const isNothing =
		type === Boolean ? !value : value === undefined || value === null;
	if (isNothing) element.removeAttribute(name);
	// Also over "false", which counts as absent.
	else if (type === Boolean) element.setAttribute(name, "");
	else if (type === JSON || type === Array)
		element.setAttribute(name, JSON.stringify(value));
	else element.setAttribute(name, String(value));
}

/**
 * Gives a class a property whose only state is the text of an attribute. Records are looked up and
 * lists are made anew at every read, so nothing that a caller does to a value shows in the next.
 */
export function defineTyped(
	prototype: object,
	name: string,
	type: AttributeType,
): void {
	Object.defineProperty(prototype, camelCase(name), {
		configurable: true,
		enumerable: true,
		get(this: Element) {
			return read(this, name, type);
		},
		set(this: Element, value: unknown) {
			write(this, name, type, value);
		},
	});
}

/**
 * Declares an observed attribute and its typed property: `Attribute("prevent-submit", Boolean)`
 * asks for `declare preventSubmit: boolean` in the class. A change calls the hook named after the
 * property (`preventSubmitChange`), then `changed`, and draws the element.
 */
export function Attribute<
	const Name extends string,
	Type extends AttributeType,
>(name: Name, type: Type) {
	return <C extends ComponentClass<Record<CamelCase<Name>, ValueOf<Type>>>>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const owner = declared as unknown as typeof ComponentElement;
		if (!Object.hasOwn(owner, "attributes"))
			owner.attributes = new Map(owner.attributes);
		const property = camelCase(name);
		// The browser knows attributes by their lower-case names only.
		owner.attributes.set(name.toLowerCase(), { name, property, type });
		defineTyped(owner.prototype, name, type);
	};
}

/**
 * Declares plain text attributes, which are not observed: writing their properties draws the
 * element, but calls no hook.
 */
export function Attributes<const Names extends string[]>(...names: Names) {
	return <
		C extends ComponentClass<
			Record<CamelCase<Names[number]>, string | undefined>
		>,
	>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		for (const name of names) {
			Object.defineProperty(declared.prototype, camelCase(name), {
				configurable: true,
				enumerable: true,
				get(this: ComponentElement) {
					return this.getAttribute(name) ?? undefined;
				},
				set(this: ComponentElement, value: unknown) {
					write(this, name, String, value);
					this.render();
				},
			});
		}
	};
}
