/*
 * Turns path patterns into anchored regular expressions and finds the first, in the order of
 * adding, that fits a method and path, so callers must add specific paths before general ones.
 */
import { decode } from "./query";

export type Params = Record<string, string>;

interface Route<T> {
	method: string;
	pattern: RegExp;
	target: T;
}

/** Calls by method and path: "GET /game/real_matches/:id". */
export class Routes<T> {
	readonly #routes: Route<T>[] = [];

	add(method: string, path: string, target: T): void {
		// The capturing group keeps the parameters in the split: "/a/:id.svg" gives "/a/", ":id"
		// and ".svg".
		const pattern = path
			.split(/(:\w+)/)
			.map((piece) => {
				if (piece === ":id") return "(?<id>\\d+)";
				if (piece.startsWith(":")) return `(?<${piece.slice(1)}>[^/]+?)`;
				return piece.replace(/[.*+?^$()[\]{}|\\]/g, "\\$&");
			})
			.join("");
		this.#routes.push({
			method,
			pattern: new RegExp(`^${pattern}/?$`),
			target,
		});
	}

	find(
		method: string,
		path: string,
	): { target: T; params: Params } | undefined {
		for (const route of this.#routes) {
			if (route.method !== method) continue;
			const found = route.pattern.exec(path);
			if (!found) continue;
			const params: Params = {};
			for (const [name, value] of Object.entries(found.groups ?? {})) {
				// Decoded only after the match, so an encoded slash stays inside its parameter.
				params[name] = decode(value);
			}
			return { target: route.target, params };
		}
		return undefined;
	}
}
