import { parse } from "qs";
import { config, type Flag } from "./config";
import { clean, escapeHtml, fill } from "./markup";
import { fromSegment, queryify, segment } from "./request";
import { translate } from "./translation";

declare module "./config" {
	interface Configuration {
		/** Set where addresses stand in the fragment, behind a mark such as "#!". */
		hashbang?: Flag;
	}
}

export type Query = Record<string, unknown>;
export type Parameters = Record<string, unknown>;

/** An address of the app: "/dashboard/17?x=1". */
export interface Address {
	path: string;
	/** The decoded query. */
	query: Query;
	/** The query as text. */
	search: string;
}

/** What an address leads to: a page, dialogs above it, or both. */
export interface Match {
	name?: string;
	route?: Route;
	params?: Parameters;
	modals: { name: string; route: Modal; params: Parameters }[];
}

function hashbang(): string {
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
	return { path, search, query: parse(search) };
}

/** The address of a path and a query, as links hold it. */
export function stringifyRoute(path: string, query: Query = {}): string {
	const search = queryify(query).replaceAll("?", "%3F");
	return hashbang() + path + (search && `?${search}`);
}

const isDialog = (key: string) => key.startsWith("@");

const withoutDialogs = (query: Query): Query =>
	Object.fromEntries(Object.entries(query).filter(([key]) => !isDialog(key)));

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

/** What an address says of a dialog: "player=12;season=3". */
function readParameters(text: unknown): Parameters {
	if (typeof text !== "string") return {};
	const pairs = text.split(";").filter(Boolean);
	return Object.fromEntries(
		pairs.map((pair) => {
			const [key = "", ...value] = pair.split("=");
			return [key, fromSegment(value.join("="))];
		}),
	);
}

const writeParameters = (params: Parameters): string =>
	Object.entries(params)
		.filter(([, value]) => value !== undefined && value !== null)
		.map(
			([key, value]) =>
				`${key}=${String(value).replace(/[%;]/g, encodeURIComponent)}`,
		)
		.join(";");

interface Closable {
	close?(): unknown;
}

const isPromiseLike = (value: unknown): value is PromiseLike<unknown> =>
	typeof (value as PromiseLike<unknown> | undefined)?.then === "function";

/**
 * A dialog that an address can name, whatever the page: its query key is "@" and the name. What
 * opens it is a function, or a template with placeholders for the parameters.
 */
export class Modal {
	readonly key: string;
	readonly resolver: string | ((params: Parameters) => unknown);
	/** What a template has opened. */
	dialog?: Closable;

	constructor(
		readonly name: string,
		resolver: string | Element | ((params: Parameters) => unknown),
	) {
		this.key = `@${name}`;
		this.resolver = resolver instanceof Element ? resolver.outerHTML : resolver;
	}

	handle(params: Parameters = {}): unknown {
		if (typeof this.resolver === "string") {
			this.#openTemplate(this.resolver, params);
			return undefined;
		}
		const result = this.resolver(params);
		if (isPromiseLike(result)) {
			const settled = () => ROUTER.close(result);
			result.then(settled, settled);
		}
		return result;
	}

	async #openTemplate(template: string, params: Parameters): Promise<void> {
		this.dialog = undefined;
		const opening = open;
		const header = await translate(`modal.title.${this.name}`).catch(() => "");
		if (open !== opening) return;
		const content = document.createElement("template");
		content.innerHTML = clean(
			fill(template, params, escapeHtml).replace(
				/\s[^\s"'>=]+=(["']?)\{[^{}"']+\}\1(?=[\s/>])/g,
				"",
			),
			{ elements: true },
		);
		this.dialog = ROUTER.openDialog?.([...content.content.childNodes], {
			header,
		});
	}

	/** The parameters that a query gives this dialog, with the query's own values; else nothing. */
	match(_path: string, query: Query = {}): Parameters | undefined {
		if (!(this.key in query)) return undefined;
		return { ...withoutDialogs(query), ...readParameters(query[this.key]) };
	}

	/** The present address with this dialog, and no other, above its page. */
	path(params: Parameters = {}): string {
		const { path, query } = currentRoute();
		return stringifyRoute(path, {
			...withoutDialogs(query),
			[this.key]: writeParameters(params),
		});
	}
}

/** The dialog that was opened by an address. */
let open: { route: Route | Modal; result: unknown } | undefined;

function show(route: Route | Modal, params: Parameters): void {
	open = { route, result: undefined };
	open.result = route.handle?.(params);
}

function closeOpen(): void {
	if (!open) return;
	const { route, result } = open;
	open = undefined;
	const dialog = (result ?? (route as Modal).dialog) as Closable | undefined;
	dialog?.close?.();
}

/** Gives every screen the addresses of the others by name. */
export class Router {
	readonly routes = new Map<string, Route | Modal>();
	/** Dialogs that an address named before they were registered. */
	readonly pending = new Map<string, Parameters>();
	/** The way back on the phone, oldest first; the phone's top bar keeps it. */
	stack: Match[] = [];
	/**
	 * Opens a dialog. The modal service puts itself here: dialogs are components, and components need
	 * this module.
	 */
	openDialog?: (content: Node[], options?: { header: string }) => Closable;
	#warned = new Set<string>();

	route(
		id: string,
		pattern: string,
		handle?: (params: Parameters) => unknown,
	): this {
		this.routes.set(id, new Route(pattern, handle));
		this.pending.delete(id);
		return this;
	}

	modal(
		id: string,
		resolver: string | Element | ((params: Parameters) => unknown),
	): this {
		const route = new Modal(id, resolver);
		this.routes.set(id, route);
		const params = this.pending.get(id);
		if (params && this.pending.delete(id)) show(route, params);
		return this;
	}

	/** The address of a named route; a value that is missing cuts it short. */
	link(id: string, params: object = {}): string {
		const route = this.routes.get(id);
		if (route) return route.path(params as Parameters);
		if (!this.#warned.has(id)) console.warn(`No route registered for ${id}.`);
		this.#warned.add(id);
		return "#unset-route";
	}

	go(id: string, params?: object): void {
		config.navigate(this.link(id, params));
	}

	/**
	 * What an address leads to. Patterns may stand anywhere in the path, and the first registered one
	 * names the page.
	 */
	routeFor(address?: string): Match | undefined {
		const { path, query } = currentRoute(address);
		const match: Match = { modals: [] };
		for (const [name, route] of this.routes) {
			if (route instanceof Modal) {
				const params = route.match(path, query);
				if (params) match.modals.push({ name, route, params });
			} else if (!match.route) {
				const params = route.match(path, query);
				if (params) Object.assign(match, { name, route, params });
			}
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

	queue(id: string, params: Parameters): void {
		this.pending.set(id, params);
	}

	/**
	 * Takes the open dialog out of the address. Given a dialog that has just closed, it does so only
	 * if that is the one: others may lie above it.
	 */
	close(closed?: unknown): void {
		if (!open) return;
		const { route, result } = open;
		if (closed && closed !== result && closed !== (route as Modal).dialog)
			return;
		open = undefined;
		named = "";
		const { path, query } = currentRoute();
		if (Object.keys(query).some(isDialog))
			config.navigate(stringifyRoute(path, withoutDialogs(query)));
	}
}

/** What the last address said of dialogs. */
let named = "";

/** Opens the dialogs that an address names, and closes one that it no longer names. */
export function checkForModals(address: string): void {
	const dialogs = Object.entries(currentRoute(address).query).filter(([key]) =>
		isDialog(key),
	);
	const names = dialogs.length ? JSON.stringify(dialogs) : "";
	if (names === named) return;
	named = names;
	closeOpen();
	ROUTER.pending.clear();
	for (const [key, value] of dialogs) createModal(key.slice(1), value);
}

/** Opens a dialog by its name, in place of the one that an address opened before. */
export function createModal(id: string, value: unknown): void {
	const params = readParameters(value);
	closeOpen();
	const route = ROUTER.routes.get(id);
	if (route) show(route, params);
	else ROUTER.queue(id, params);
}

export const ROUTER = new Router();

export default ROUTER;
