import { fromSegment } from "../../kvw/source/services/network/request";
import { HistoryLayers, SECOND } from "./history-layers";

/** One address on its way through the handlers. */
export interface Request {
	/** The path with its query, without the base path and the hash-bang mark. */
	readonly path: string;
	readonly pathname: string;
	readonly querystring: string;
	/** What the parameters of the matching routes stand for. */
	params: Record<string, string>;
	/**
	 * The page on screen stays as it is: it rewrote its own address, or only a dialog came or went.
	 * Nothing may keep such a request waiting.
	 */
	readonly samePage: boolean;
	/** The browser itself came here, on a load or by Back, and scrolls to where the visitor was. */
	readonly isReturn: boolean;
	/** It stands in the history in place of the address before it. */
	readonly isReplacing: boolean;
	/** Aborted once another address is asked for: then no page may answer any more. */
	readonly signal: AbortSignal;
}

/** Answers a request, or passes it on with `next`, at once or later. */
export type Handler = (request: Request, next: () => void) => unknown;

export interface StartOptions {
	/** Addresses stand behind "#!" in the fragment. */
	hashbang?: boolean;
	/** Called for an address that nothing answers. */
	notFound?: (request: Request) => unknown;
}

export interface UrlRouter {
	/** Goes to an address, as a new entry of the history. */
	(address: string): void;
	/** Adds a handler that every address passes through. */
	use(handler: Handler): void;
	/**
	 * Adds a handler for the addresses of a pattern such as "/dashboard/:tournament/:team?". `prepare`
	 * runs as soon as such an address is asked for, while others may still keep it waiting, and when the
	 * pointer comes to a link that leads there.
	 */
	route(pattern: string, handler: Handler, prepare?: () => unknown): void;
	/**
	 * Leads the addresses of a pattern elsewhere, at once or when it is known where to; they leave no
	 * entry in the history. `prepare` is that of `route`.
	 */
	redirect(
		pattern: string,
		target: string | ((request: Request) => string | Promise<string>),
		prepare?: () => unknown,
	): void;
	/** Goes to an address in place of the present one. */
	replace(address: string): void;
	/** Goes back a step, as the browser's own button does. What lies above the page goes with it. */
	back(): void;
	/** Answers the present address once more. */
	renew(): void;
	/**
	 * Lets the page on screen change its own address; the dialogs that the address names stay. False,
	 * and nothing happens, while another address is on its way.
	 */
	rewrite(path: string, options?: { replace?: boolean }): boolean;
	/**
	 * Lets Back close what has opened above the page, and nothing else. Whoever closes it otherwise
	 * calls the result.
	 */
	layer(close: () => void): () => void;
	/**
	 * Tells now, and from then on, whether an address still waits for its page. The result ends that.
	 */
	watch(callback: (isWaiting: boolean) => void): () => void;
	/** The path of the present address. */
	pathname(): string;
	/** Sets the path under which the app lives. */
	base(address: string): void;
	/** Follows the browser's address from now on, beginning with the present one. */
	start(options?: StartOptions): void;
	stop(): void;
}

interface Entry {
	/** Missing for a handler that every address passes through. */
	match?: (pathname: string) => Record<string, string> | null;
	handler: Handler;
	prepare?: (() => unknown) | undefined;
}

function matcher(pattern: string): NonNullable<Entry["match"]> {
	const source = pattern
		.replace(/\/$/, "")
		.replace(/[.*+^${}()|[\]\\]/g, "\\$&")
		.replace(/\/:([^/:?]+)(\??)/g, "(?:/(?<$1>[^/]+))$2");
	const expression = new RegExp(`^${source}/?$`);
	return (pathname) => {
		const found = expression.exec(pathname);
		if (!found) return null;
		const values = Object.entries(found.groups ?? {});
		return Object.fromEntries(
			values
				.filter(([, value]) => value !== undefined)
				.map(([name, value]) => [name, fromSegment(value)]),
		);
	};
}

const MARK = "#!";

function split(path: string): [pathname: string, querystring: string] {
	const end = path.indexOf("?");
	return end < 0 ? [path, ""] : [path.slice(0, end), path.slice(end + 1)];
}

/** The pairs of a query, parted into those that name dialogs (their keys begin with "@") and the rest. */
function pairs(querystring: string) {
	const all = querystring.split("&").filter(Boolean);
	const isDialog = (pair: string) => /^(@|%40)/.test(pair);
	return {
		dialogs: all.filter(isDialog),
		others: all.filter((pair) => !isDialog(pair)),
	};
}

function withoutDialogs(path: string): string {
	const [pathname, querystring] = split(path);
	const { others } = pairs(querystring);
	return others.length ? `${pathname}?${others.join("&")}` : pathname;
}

/** Makes a router: it leads each address through its handlers, in the order in which they were added. */
export function createUrlRouter(): UrlRouter {
	const entries: Entry[] = [];
	let options: StartOptions = {};
	let base = "";
	/** The last address asked for; none before the start. */
	let current: string | undefined;
	/** That of the history's entry before it, if we have written both. */
	let previous: string | undefined;
	let latest = new AbortController();
	let isPending = false;
	const watchers = new Set<(isWaiting: boolean) => void>();
	const layers = new HistoryLayers();

	const withoutBase = (pathname: string) =>
		pathname === base || pathname.startsWith(`${base}/`)
			? pathname.slice(base.length) || "/"
			: pathname;

	/** An address of the app in the one form in which addresses are compared. */
	function normal(address: string): string {
		const path = address.replace(/^[/\\]*/, "/");
		const { pathname, search } = new URL(path, location.origin);
		return withoutBase(pathname) + search;
	}

	function present(): string {
		const { hash, pathname, search } = location;
		if (!options.hashbang) return normal(pathname + search);
		if (hash.startsWith(MARK)) return normal(hash.slice(MARK.length));
		// Any other fragment names a place on the page.
		return (hash && current) || "/";
	}

	function write(path: string, replace: boolean, state: object | null): void {
		if (!replace) previous = current;
		// Whoever has changed something is led on to the page that he came from.
		const isSecond = replace && !state && path === previous;
		const { pathname, search } = location;
		const address = options.hashbang
			? pathname + search + MARK + path
			: base + path;
		if (replace) history.replaceState(isSecond ? SECOND : state, "", address);
		else history.pushState(state, "", address);
		layers.settle();
	}

	function setPending(value: boolean): void {
		isPending = value;
		for (const watch of watchers) watch(value);
	}

	function dispatch(
		path: string,
		samePage: boolean,
		{ isReturn = false, isReplacing = false } = {},
	): void {
		latest.abort();
		latest = new AbortController();
		const { signal } = latest;
		const [pathname, querystring] = split(path);
		const request: Request = {
			path,
			pathname,
			querystring,
			params: {},
			samePage,
			isReturn,
			isReplacing,
			signal,
		};
		current = path;
		setPending(true);
		entryOf(pathname)?.prepare?.();
		const settle = () => {
			if (!signal.aborted) setPending(false);
		};

		// Every address passes through the global handlers, but only the latest one is answered.
		const run = (from: number): void => {
			for (let index = from; index < entries.length; index++) {
				const { match, handler } = entries[index] as Entry;
				const params = match ? !signal.aborted && match(pathname) : {};
				if (!params) continue;
				Object.assign(request.params, params);
				let isPassedOn = false;
				const next = () => {
					if (isPassedOn) return;
					isPassedOn = true;
					run(index + 1);
				};
				const end = () => {
					if (match && !isPassedOn) settle();
				};
				const fail = (error: unknown) => {
					console.error(error);
					if (match) end();
					else next();
				};
				try {
					const answer = handler(request, next);
					if (answer instanceof Promise) answer.then(end, fail);
					else end();
				} catch (error) {
					fail(error);
				}
				return;
			}
			if (signal.aborted) return;
			// Until that has an answer, the page on screen may not write its own address.
			Promise.resolve(options.notFound?.(request)).then(settle, (error) => {
				console.error(error);
				settle();
			});
		};
		run(0);
	}

	/** Whether an address shows the page that is on screen, with other dialogs. */
	const isSamePage = (path: string) =>
		current !== undefined &&
		!isPending &&
		path !== current &&
		withoutDialogs(path) === withoutDialogs(current);

	function go(address: string, replace = false): void {
		if (current === undefined) {
			// The start takes up what the address holds by then.
			history.replaceState(null, "", base + address);
			return;
		}
		if (layers.holds(() => go(address, replace))) return;
		const local = address.replace(/^\/?#!/, "");
		if (local.startsWith("#")) return;
		const target = /^[a-z][a-z\d+.-]*:/i.test(local) ? new URL(local) : null;
		if (target && target.origin !== location.origin) {
			if (/^(https?|mailto|tel):$/.test(target.protocol))
				location.assign(target);
			return;
		}
		const path = normal(target ? target.pathname + target.search : local);
		const { isDialog, isPresent, isSpent } = layers;
		if (replace && isPresent && path !== current) {
			layers.leave(() => go(address, true));
			return;
		}
		const samePage = isSamePage(path);
		// Back must not open a dialog again that the user has closed.
		const isClosing = samePage && path === withoutDialogs(path);
		const isOpening = samePage && current === withoutDialogs(current);
		// A layer is no step of the way back to its page.
		const isStep = samePage ? !isSpent : !isPresent;
		if (isClosing || path === current) write(path, true, history.state);
		else write(path, replace || !isStep, layers.next(isOpening));
		dispatch(path, samePage, { isReplacing: replace });
		// The entry before this one is that of the same page.
		if (isClosing && isDialog) layers.back(1);
	}

	function onPopState(): void {
		const { isFirst } = layers;
		const waiting = layers.arrive();
		const path = present();
		// Otherwise only a layer or a fragment came or went.
		if (path !== current) {
			previous = undefined;
			dispatch(path, isSamePage(path), { isReturn: true });
		}
		// Both entries show the same: Back leads past them.
		else if (isFirst) history.back();
		for (const go of waiting) go();
		layers.settle();
	}

	const entryOf = (pathname: string) =>
		entries.find(({ match }) => match?.(pathname));

	/** The address that the link under the pointer leads to, if that is one of our pages. */
	function linkUnder(event: Event): string | undefined {
		const link = event
			.composedPath()
			.find((node) => node instanceof HTMLAnchorElement);
		if (!link?.hasAttribute("href") || link.hasAttribute("download"))
			return undefined;
		if (link.target && link.target !== "_self") return undefined;
		if (link.origin !== location.origin) return undefined;
		const isMarked = options.hashbang && link.hash.startsWith(MARK);
		if (link.hash && !isMarked) return undefined;
		const path = isMarked
			? link.hash.slice(MARK.length)
			: withoutBase(link.pathname) + link.search;
		return entryOf(split(path)[0]) && path;
	}

	/** Plain links to our pages, such as those in translated texts, need no page load. */
	function onClick(event: MouseEvent): void {
		const { ctrlKey, metaKey, shiftKey, altKey } = event;
		if (event.defaultPrevented || event.button !== 0) return;
		if (ctrlKey || metaKey || shiftKey || altKey) return;
		const address = linkUnder(event);
		if (!address) return;
		event.preventDefault();
		go(address);
	}

	/** Somebody is about to press a link: its page can begin to load. */
	function onPointer(event: Event): void {
		const [pathname = ""] = split(linkUnder(event) ?? "");
		if (pathname) entryOf(pathname)?.prepare?.();
	}

	const router: UrlRouter = Object.assign((address: string) => go(address), {
		use(handler: Handler) {
			entries.push({ handler });
		},
		route(pattern: string, handler: Handler, prepare?: () => unknown) {
			entries.push({ match: matcher(pattern), handler, prepare });
		},
		redirect(
			pattern: string,
			target: string | ((of: Request) => string | Promise<string>),
			prepare?: () => unknown,
		) {
			const lead = async (request: Request) => {
				// Even a known address waits for the present dispatch to come to its end.
				const address = await (typeof target === "string"
					? target
					: target(request));
				if (!request.signal.aborted) go(address, true);
			};
			router.route(pattern, lead, prepare);
		},
		replace: (address: string) => go(address, true),
		back() {
			if (layers.holds(router.back)) return;
			if (layers.isPresent) layers.leave(() => history.back());
			else history.back();
		},
		renew: () => go(current ?? present()),
		rewrite(path: string, { replace = false } = {}) {
			if (current === undefined || isPending) return false;
			const page = withoutDialogs(current);
			const again = () => {
				if (current === undefined || withoutDialogs(current) !== page) return;
				layers.stay();
				router.rewrite(path, { replace });
			};
			if (layers.holds(again)) return true;
			if (replace && layers.isPresent) {
				layers.leave(again);
				return true;
			}
			const { dialogs } = pairs(split(current)[1]);
			const address = normal(
				dialogs.length ? `${path}?${dialogs.join("&")}` : path,
			);
			write(address, replace || layers.isPresent, null);
			dispatch(address, true);
			return true;
		},
		layer: (close: () => void) => layers.open(close),
		watch(callback: (isWaiting: boolean) => void) {
			watchers.add(callback);
			callback(isPending);
			return () => watchers.delete(callback);
		},
		pathname: () => split(present())[0],
		base(address: string) {
			base = new URL(address, location.href).pathname.replace(/\/$/, "");
		},
		start(given: StartOptions = {}) {
			options = given;
			addEventListener("popstate", onPopState);
			document.addEventListener("click", onClick);
			document.addEventListener("pointerover", onPointer, { passive: true });
			dispatch(present(), false, { isReturn: true });
			layers.start();
		},
		stop() {
			latest.abort();
			current = undefined;
			layers.stop();
			removeEventListener("popstate", onPopState);
			document.removeEventListener("click", onClick);
			document.removeEventListener("pointerover", onPointer);
		},
	});
	return router;
}

/** The app's router. */
export default createUrlRouter();
