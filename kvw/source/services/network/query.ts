/**
 * The text of a query, read and written: lists as `name[]=a&name[]=b`, records as `name[key]=value`. A
 * library for it would be a twentieth of the first download.
 */
export type Query = Record<string, unknown>;

type Encode = (text: unknown) => string;

function pairs(name: string, value: unknown, encode: Encode): string[] {
	if (value === undefined || value === null) return [];
	if (Array.isArray(value))
		return value.flatMap((item) => pairs(`${name}[]`, item, encode));
	if (value instanceof Date) return pairs(name, value.toISOString(), encode);
	if (typeof value === "object")
		return Object.entries(value).flatMap(([key, item]) =>
			pairs(`${name}[${key}]`, item, encode),
		);
	return [`${encode(name)}=${encode(value)}`];
}

/** What has no value is left out. */
export const writeQuery = (params: object, encode: Encode): string =>
	Object.entries(params)
		.flatMap(([name, value]) => pairs(name, value, encode))
		.join("&");

function decode(text: string): string {
	const spaced = text.replaceAll("+", " ");
	try {
		return decodeURIComponent(spaced);
	} catch {
		return spaced;
	}
}

const isRecord = (value: unknown): value is Query =>
	typeof value === "object" && value !== null && !Array.isArray(value);

function put(query: Query, [name = "", ...rest]: string[], value: string) {
	// Whoever writes an address must not reach what all objects share.
	if (name in Object.prototype) return;
	const before = query[name];
	const isItem = rest.length === 1 && /^\d*$/.test(rest[0] as string);
	if (isItem || (!rest.length && before !== undefined)) {
		query[name] = [before ?? [], value].flat();
		return;
	}
	if (!rest.length) {
		query[name] = value;
		return;
	}
	const inner = isRecord(before) ? before : {};
	query[name] = inner;
	put(inner, rest, value);
}

/** A name that comes several times has a list of values. */
export function readQuery(text: string): Query {
	const query: Query = {};
	for (const pair of text.split("&")) {
		const [name = ""] = pair.split("=", 1);
		if (!name) continue;
		const key = decode(name);
		const [, first = key, rest = ""] =
			/^([^[]+)((?:\[[^[\]]*\])+)$/.exec(key) ?? [];
		const steps = rest.slice(1, -1).split("][");
		const path = rest ? [first, ...steps] : [first];
		put(query, path, decode(pair.slice(name.length + 1)));
	}
	return query;
}
