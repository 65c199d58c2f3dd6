import { currentRoute } from "./address";
import { DialogRoutes, Modal } from "./dialog";
import type { Parameters, Route } from "./route";

export { currentRoute, stringifyRoute } from "./address";
export { Modal } from "./dialog";
export { Route } from "./route";

/** What an address leads to: a page, dialogs above it, or both. */
export interface Match {
	/** The address itself, without its query. */
	path: string;
	name?: string;
	route?: Route;
	params?: Parameters;
	modals: { name: string; route: Modal; params: Parameters }[];
}

/** All named addresses, and the phone's way back through them. */
export class Router extends DialogRoutes {
	/** The way back on the phone, oldest first; the phone's top bar keeps it. */
	stack: Match[] = [];
	/**
	 * Lets Back close what lies above the page, and nothing else. Whoever closes it otherwise calls
	 * the result. The client's URL router puts itself here.
	 */
	layer?: (close: () => void) => () => void;
	/** Changes the address of the page on screen, which stays as it is. Also the URL router's. */
	rewrite?: (path: string, options?: { replace?: boolean }) => boolean;

	/**
	 * What an address leads to. Patterns may stand anywhere in the path, and the first registered one
	 * names the page.
	 */
	routeFor(address?: string): Match | undefined {
		const { path, query } = currentRoute(address);
		const match: Match = { path, modals: [] };
		for (const [name, route] of this.routes) {
			if (match.route && !(route instanceof Modal)) continue;
			const params = route.match(path, query);
			if (!params) continue;
			if (route instanceof Modal) match.modals.push({ name, route, params });
			else Object.assign(match, { name, route, params });
		}
		return match.route || match.modals.length ? match : undefined;
	}

	get current(): Match | undefined {
		return this.routeFor();
	}

	#matchOf(entry: Match | string): Match[] {
		const match = typeof entry === "string" ? this.routeFor(entry) : entry;
		return match ? [match] : [];
	}

	push(entry: Match | string): this {
		this.stack.push(...this.#matchOf(entry));
		return this;
	}

	pop(): Match | undefined {
		return this.stack.pop();
	}

	root(entry: Match | string): this {
		this.stack = this.#matchOf(entry);
		return this;
	}
}

export const ROUTER = new Router();

/** Opens the dialogs that an address names, and closes one that it no longer names. */
export const checkForModals = (address: string): void => ROUTER.follow(address);

/** Opens a dialog by its name, in place of the one that an address opened before. */
export const createModal = (id: string, value: unknown): void =>
	ROUTER.create(id, value);

export default ROUTER;
