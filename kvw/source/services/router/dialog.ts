import { config } from "../config";
import { fromSegment } from "../network/request";
import { clean, escapeHtml, fill } from "../texts/markup";
import { translate } from "../texts/translation";
import { currentRoute, type Query, stringifyRoute } from "./address";
import { type Named, NamedRoutes, type Parameters } from "./route";

const isDialog = (key: string) => key.startsWith("@");

const withoutDialogs = (query: Query): Query =>
	Object.fromEntries(Object.entries(query).filter(([key]) => !isDialog(key)));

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

type Resolver = string | ((params: Parameters) => unknown);

/**
 * A dialog that an address can name, whatever the page: its query key is "@" and the name. What
 * opens it is a function, or a template with placeholders for the parameters.
 */
export class Modal implements Named {
	readonly key: string;
	readonly resolver: Resolver;
	/** What a template has opened. */
	dialog?: Closable;

	constructor(
		readonly name: string,
		resolver: Resolver | Element,
		readonly router: DialogRoutes,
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
			const settled = () => this.router.close(result);
			result.then(settled, settled);
		}
		return result;
	}

	async #openTemplate(template: string, params: Parameters): Promise<void> {
		this.dialog = undefined;
		const { router } = this;
		const opening = router.open;
		const header = await translate(`modal.title.${this.name}`).catch(() => "");
		if (router.open !== opening) return;
		const content = document.createElement("template");
		content.innerHTML = clean(
			fill(template, params, escapeHtml).replace(
				/\s[^\s"'>=]+=(["']?)\{[^{}"']+\}\1(?=[\s/>])/g,
				"",
			),
			{ elements: true },
		);
		this.dialog = router.byAddress(() =>
			router.openDialog?.([...content.content.childNodes], { header }),
		);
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

/** Opens the dialogs that addresses name, and takes those that have closed out of them. */
export class DialogRoutes extends NamedRoutes {
	/** Dialogs that an address named before they were registered. */
	readonly pending = new Map<string, Parameters>();
	/** The dialog that was opened by an address. */
	open?: { route: Named; result: unknown } | undefined;
	/** Set while one opens: Back leads to the address without it. */
	isOpening = false;
	/**
	 * Opens a dialog. The modal service puts itself here: dialogs are components, and components need
	 * this module.
	 */
	openDialog?: (content: Node[], options?: { header: string }) => Closable;
	/** What the last address said of dialogs. */
	#named = "";

	override route(
		id: string,
		pattern: string,
		handle?: (params: Parameters) => unknown,
	): this {
		this.pending.delete(id);
		return super.route(id, pattern, handle);
	}

	modal(id: string, resolver: Resolver | Element): this {
		const route = new Modal(id, resolver, this);
		this.routes.set(id, route);
		const params = this.pending.get(id);
		if (params && this.pending.delete(id)) this.#show(route, params);
		return this;
	}

	queue(id: string, params: Parameters): void {
		this.pending.set(id, params);
	}

	#show(route: Named, params: Parameters): void {
		this.open = { route, result: undefined };
		this.open.result = this.byAddress(() => route.handle?.(params));
	}

	/** Runs what opens a dialog that the address names. */
	byAddress<Result>(open: () => Result): Result {
		this.isOpening = true;
		try {
			return open();
		} finally {
			this.isOpening = false;
		}
	}

	#closeOpen(): void {
		if (!this.open) return;
		const { route, result } = this.open;
		this.open = undefined;
		const dialog = (result ?? (route as Modal).dialog) as Closable | undefined;
		dialog?.close?.();
	}

	/** Opens a dialog by its name, in place of the one that an address opened before. */
	create(id: string, value: unknown): void {
		const params = readParameters(value);
		this.#closeOpen();
		const route = this.routes.get(id);
		if (route) this.#show(route, params);
		else this.queue(id, params);
	}

	/** Opens the dialogs that an address names, and closes one that it no longer names. */
	follow(address: string): void {
		const dialogs = Object.entries(currentRoute(address).query).filter(
			([key]) => isDialog(key),
		);
		const names = dialogs.length ? JSON.stringify(dialogs) : "";
		if (names === this.#named) return;
		this.#named = names;
		this.#closeOpen();
		this.pending.clear();
		for (const [key, value] of dialogs) this.create(key.slice(1), value);
	}

	/**
	 * Takes the open dialog out of the address. Given a dialog that has just closed, it does so only
	 * if that is the one: others may lie above it.
	 */
	close(closed?: unknown): void {
		if (!this.open) return;
		const { route, result } = this.open;
		if (closed && closed !== result && closed !== (route as Modal).dialog)
			return;
		this.open = undefined;
		this.#named = "";
		const { path, query } = currentRoute();
		if (Object.keys(query).some(isDialog))
			config.navigate(stringifyRoute(path, withoutDialogs(query)));
	}
}
