import { config, type Flag } from "../config";
import { type Query, readQuery } from "../network/query";
import { queryify } from "../network/request";

declare module "../config" {
	interface Configuration {
		/** Set where addresses stand in the fragment, behind a mark such as "#!". */
		hashbang?: Flag;
	}
}

export type { Query };

/** An address of the app: "/dashboard/17?x=1". */
export interface Address {
	path: string;
	/** The decoded query. */
	query: Query;
	/** The query as text. */
	search: string;
}

export function hashbang(): string {
	const { hashbang: mark } = config;
	// The host page can only say that it wants one.
	if (mark && !String(mark).includes("#")) config.hashbang = "#!";
	return String(config.hashbang || "");
}

function presentAddress(): string {
	const mark = hashbang();
	const { hash, pathname, search } = location;
	if (!mark) return pathname + search;
	return (hash.startsWith(mark) && hash.slice(mark.length)) || "/";
}

/** The parts of an address, or of the browser's present one. */
export function currentRoute(address = presentAddress()): Address {
	const mark = hashbang();
	const local =
		mark && address.startsWith(mark) ? address.slice(mark.length) : address;
	const [path = "", search = ""] = local.split("?");
	return { path, search, query: readQuery(search) };
}

/** The address of a path and a query, as links hold it. */
export function stringifyRoute(path: string, query: Query = {}): string {
	const search = queryify(query).replaceAll("?", "%3F");
	return hashbang() + path + (search && `?${search}`);
}
