import { config } from "../config";
import { fromSegment, segment } from "../network/request";
import { fill } from "../texts/markup";
import { hashbang, type Query } from "./address";

export type Parameters = Record<string, unknown>;

/** Joins the segments of a path; empty and "." ones go, ".." takes the one before it along. */
function joinPath(segments: string[]): string {
	const path: string[] = [];
	for (const part of segments) {
		if (part === "..") path.pop();
		else if (part && part !== ".") path.push(part);
	}
	return `/${path.join("/")}`;
}

/** A named address with placeholders: "/dashboard/{tournament}". */
export class Route {
	readonly keys: string[];
	readonly expression: RegExp;

	constructor(
		readonly pattern: string,
		readonly handle?: (params: Parameters) => unknown,
	) {
		this.keys = [...pattern.matchAll(/\{([^{}]+)\}/g)].map(
			([, key]) => key as string,
		);
		this.expression = new RegExp(
			pattern
				.replace(/[.*+?^$()|[\]\\]/g, "\\$&")
				.replace(/\{[^{}]+\}\\\./g, "([^.]+)\\.")
				.replace(/\{[^{}]+\}/g, "([^/]+)/?"),
		);
	}

	/** The values of an address that holds this pattern anywhere, with its query's; else false. */
	match(path: string, query: Query = {}): Parameters | false {
		const found = this.expression.exec(path);
		if (!found) return false;
		const params = { ...query };
		this.keys.forEach((key, index) => {
			params[key] = fromSegment(found[index + 1] as string);
		});
		return params;
	}

	/** The address, cut short before the first placeholder that has no value. */
	path(params: Parameters = {}): string {
		const segments = this.pattern.split("/");
		const end = segments.findIndex((part) =>
			/\{.+\}/.test(fill(part, params, () => "")),
		);
		const known = end < 0 ? segments : segments.slice(0, end);
		return (
			hashbang() + joinPath(known.map((part) => fill(part, params, segment)))
		);
	}
}

/** What an address can name: a page, or a dialog above one. */
export interface Named {
	match(path: string, query?: Query): Parameters | false | undefined;
	path(params?: Parameters): string;
	readonly handle?: ((params: Parameters) => unknown) | undefined;
}

/** The names that screens use. Whoever registers an address declares its name here. */
// biome-ignore lint/suspicious/noEmptyInterface: the client fills it
export interface RouteNames {}

/** A name as it is written in the code; one that is known only later can't be checked. */
export type RouteName<Name extends string> = Name &
	(string extends Name ? unknown : keyof RouteNames);

/** Gives every screen the addresses of the others by name. */
export class NamedRoutes {
	/** In the order of their registration, which counts: the first that fits names an address. */
	readonly routes = new Map<string, Named>();
	#warned = new Set<string>();

	route(
		id: string,
		pattern: string,
		handle?: (params: Parameters) => unknown,
	): this {
		this.routes.set(id, new Route(pattern, handle));
		return this;
	}

	/** The address of a named route; a value that is missing cuts it short. */
	link<Name extends string>(id: RouteName<Name>, params: object = {}): string {
		const route = this.routes.get(id);
		if (route) return route.path(params as Parameters);
		if (!this.#warned.has(id)) console.warn(`No route registered for ${id}.`);
		this.#warned.add(id);
		return "#unset-route";
	}

	/** Leads to a named route, and gives what the configuration's `navigate` gives. */
	go<Name extends string>(id: RouteName<Name>, params?: object): unknown {
		return config.navigate(this.link<string>(id, params));
	}
}
