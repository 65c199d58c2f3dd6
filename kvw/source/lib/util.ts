/** A text in which capitals, underscores, hyphens and blanks have become word gaps: "fooBar_baz" gives "foo bar baz". */
export const sentenceCase = (text?: string | null): string =>
	(text ?? "")
		.replace(/[A-Z]/g, (capital) => ` ${capital.toLowerCase()}`)
		.replace(/[_\- ]+(?=[^_\- ])/g, " ")
		.trim();

/** "team_victory" gives "teamVictory": from the API's keys to our field names. */
export const camelCase = (text?: string | null): string =>
	sentenceCase(text).replace(/ (.)/g, (_, first: string) =>
		first.toUpperCase(),
	);

/** "teamVictory" gives "team_victory": from our field names to the API's keys. */
export const snakeCase = (text?: string | null): string =>
	sentenceCase(text).replaceAll(" ", "_");

export const kebabCase = (text?: string | null): string =>
	sentenceCase(text).replaceAll(" ", "-");

export const upperFirst = (text: string): string =>
	text.charAt(0).toUpperCase() + text.slice(1);

/** The words of a text; a blank text gives one empty word. */
export const words = (text: string): string[] => text.trim().split(/\s+/);

/** A number with at least `minimum` decimals, and never fewer than its own. */
export function minDecimals(value: number, minimum: number): string {
	const own = String(value).split(".")[1]?.length ?? 0;
	return value.toFixed(Math.max(own, minimum));
}

/** A deep copy of what JSON can hold. */
export const clone = <T>(data: T): T => JSON.parse(JSON.stringify(data));

/** Turns every key of the data into camelCase, in place and at every depth. */
export function camelKeys<T>(data: T, seen = new Set<unknown>()): T {
	if (typeof data !== "object" || data === null || seen.has(data)) return data;
	seen.add(data);
	if (Array.isArray(data)) {
		for (const item of data) camelKeys(item, seen);
		return data;
	}
	const record = data as Record<string, unknown>;
	for (const [key, value] of Object.entries(record)) {
		camelKeys(value, seen);
		const name = camelCase(key);
		if (name === key) continue;
		delete record[key];
		record[name] = value;
	}
	return data;
}

/** A new list without any occurrence of the item. */
export const remove = <T>(list: readonly T[], item: T): T[] =>
	list.filter((other) => other !== item);

/** A sorted copy; items that compare equal keep their order. */
export const stableSort = <T>(
	list: readonly T[],
	compare: (a: T, b: T) => number,
): T[] => [...list].sort(compare);

/** The sum of the items, or of one field of each item. */
export function sum(list: readonly number[]): number;
export function sum<K extends PropertyKey>(
	list: readonly { readonly [key in K]: number }[],
	field: K,
): number;
export function sum(list: readonly unknown[], field?: PropertyKey): number {
	return list.reduce<number>((total, item) => {
		const value =
			field === undefined
				? item
				: (item as Record<PropertyKey, unknown>)[field];
		return total + (value as number);
	}, 0);
}

/** The items whose key was not seen before, in order. */
export function uniq<T>(list: readonly T[], key: (item: T) => unknown): T[] {
	const seen = new Set<unknown>();
	return list.filter((item) => {
		const id = key(item);
		return !seen.has(id) && seen.add(id);
	});
}

export const toArray = <T>(list: ArrayLike<T>): T[] => Array.from(list);

export const clamp = (
	value: number | string,
	minimum: number,
	maximum: number,
): number => Math.max(minimum, Math.min(Number(value), maximum));

/** Data in which every leaf has been replaced by what the callback of `proxyGet` gives for it. */
export type ReadThrough<T, R> = T extends object
	? { readonly [K in keyof T]: ReadThrough<T[K], R> }
	: R;

/**
 * A copy of the data whose leaves are computed when they are read: the callback gets the leaf's
 * value and the keys that lead to it. Positions in lists add no key.
 */
export function proxyGet<T extends object, R>(
	data: T,
	callback: (value: unknown, path: string[]) => R,
	path: string[] = [],
): ReadThrough<T, R> {
	const isList = Array.isArray(data);
	const copy = isList ? [] : {};
	for (const [key, value] of Object.entries(data)) {
		const inner = isList ? path : [...path, key];
		Object.defineProperty(copy, key, {
			enumerable: true,
			...(typeof value === "object" && value !== null
				? { value: proxyGet(value, callback, inner) }
				: { get: () => callback(value, inner) }),
		});
	}
	return copy as ReadThrough<T, R>;
}

/**
 * The type of an attribute that holds records as comma-separated ids:
 * `@Attribute("selected", List(Assertion))`.
 */
export const List =
	<T>(model?: { create(ids: string[]): T[] }) =>
	(ids?: string | null): T[] =>
		model && ids ? model.create(ids.split(",").map((id) => id.trim())) : [];

/** Method decorator: the method stays bound to its instance, so it can be handed over and taken back as a listener. */
export function bound<This extends object, Args extends unknown[], Result>(
	_method: (this: This, ...args: Args) => Result,
	{ name, addInitializer }: ClassMethodDecoratorContext<This>,
): void {
	addInitializer(function (this: This) {
		const method = Reflect.get(this, name) as (...args: Args) => Result;
		Object.defineProperty(this, name, {
			value: method.bind(this),
			configurable: true,
			writable: true,
		});
	});
}

type Targets = EventTarget | ArrayLike<EventTarget>;
type Callback<E extends Event> = (event: E) => unknown;

// Forms and selects are lists of their fields too, so a target is recognised first.
const targets = (target: Targets): EventTarget[] =>
	target instanceof EventTarget ? [target] : Array.from(target);

const first = (target: ParentNode | ArrayLike<ParentNode>) =>
	"querySelector" in target ? target : target[0];

// One delegation for each callback and selector, whatever it is added to, so that `off` finds it.
const delegations = new WeakMap<object, Map<string, EventListener>>();

function delegate(selector: string, callback: Callback<never>): EventListener {
	const known = delegations.get(callback) ?? new Map<string, EventListener>();
	delegations.set(callback, known);
	const listener = known.get(selector) ?? delegation(selector, callback);
	known.set(selector, listener);
	return listener;
}

const delegation =
	(selector: string, callback: Callback<never>): EventListener =>
	(event) => {
		const { target, currentTarget } = event;
		const match = target instanceof Element && target.closest(selector);
		const isInside =
			!(currentTarget instanceof Node) ||
			(match && currentTarget.contains(match));
		if (match && isInside) callback(event as never);
	};

const listenerOf = (
	selector: string | Callback<never>,
	callback?: Callback<never>,
): EventListener =>
	typeof selector === "string"
		? delegate(selector, callback as Callback<never>)
		: (selector as EventListener);

/** Listens on a target, or on each of a list; with a selector only to events from matching elements inside. */
export function on<T extends Targets, E extends Event>(
	target: T,
	names: string,
	callback: Callback<E>,
): T;
export function on<T extends Targets, E extends Event>(
	target: T,
	names: string,
	selector: string,
	callback: Callback<E>,
): T;
export function on<T extends Targets>(
	target: T,
	names: string,
	selector: string | Callback<never>,
	callback?: Callback<never>,
): T {
	const listener = listenerOf(selector, callback);
	for (const one of targets(target))
		for (const name of words(names)) one.addEventListener(name, listener);
	return target;
}

/** Takes back what `on` added with the same arguments. */
export function off<T extends Targets, E extends Event>(
	target: T,
	names: string,
	callback: Callback<E>,
): T;
export function off<T extends Targets, E extends Event>(
	target: T,
	names: string,
	selector: string,
	callback: Callback<E>,
): T;
export function off<T extends Targets>(
	target: T,
	names: string,
	selector: string | Callback<never>,
	callback?: Callback<never>,
): T {
	const listener = listenerOf(selector, callback);
	for (const one of targets(target))
		for (const name of words(names)) one.removeEventListener(name, listener);
	return target;
}

/**
 * Sends a custom event that bubbles within its shadow tree and can be cancelled. The data's fields
 * stand on the event itself. (An element's own `emit` crosses shadow roots and can't be cancelled.)
 */
export function emit<T extends Targets>(
	target: T,
	name: string,
	data: object = {},
): T {
	for (const one of targets(target)) {
		const event = new CustomEvent(name, { bubbles: true, cancelable: true });
		one.dispatchEvent(Object.assign(event, data));
	}
	return target;
}

/** The first matching element within the target. */
export const find = <E extends Element = HTMLElement>(
	target: ParentNode | ArrayLike<ParentNode>,
	selector: string,
): E | null => first(target)?.querySelector<E>(selector) ?? null;

/** All matching elements within the target. */
export const query = <E extends Element = HTMLElement>(
	target: ParentNode | ArrayLike<ParentNode>,
	selector: string,
): E[] => Array.from(first(target)?.querySelectorAll<E>(selector) ?? []);

/** The component that a node stands in: the nearest one above it, or the owner of its shadow tree. */
export function host(node: Node): Node {
	let top = node;
	while (top.parentNode) {
		top = top.parentNode;
		if ("render" in top && typeof top.render === "function") return top;
	}
	return top instanceof ShadowRoot ? top.host : top;
}
