import { Component, type ComponentElement } from "../kvw/source/lib/component";
import type { ComponentClass } from "../kvw/source/lib/component/attributes";
import type { ComponentOptions } from "../kvw/source/lib/component/register";
import type { Changes } from "../kvw/source/lib/frame";
import { nextFrame } from "../kvw/source/lib/next-frame";
import emitter from "../kvw/source/services/emitter";
import { signedIn } from "../kvw/source/services/network/login-token";
import { fromSegment, segment } from "../kvw/source/services/network/request";
import { A_WHILE, notify } from "../kvw/source/services/overlays/notify";
import {
	inGoodTime,
	obstacleKey,
	obstacleOf,
} from "../kvw/source/services/page/site";
import { tabStore } from "../kvw/source/services/page/storage";
import { translate } from "../kvw/source/services/texts/translation";
import type { PageClass, PageFactory } from "./middleware/render";
import urlRouter, { type Handler, type Request } from "./services/url-router";

/** One page in the registry: its module is loaded when its address is first visited. */
export interface PageEntry {
	/** The same pattern as in the page's `Page` decorator. */
	pattern: string;
	load(): Promise<{ default: PageFactory }>;
}

export interface PageOptions extends ComponentOptions {
	/** Keeps the page from answering its addresses. */
	disabled?: () => unknown;
	/** A guest is asked to sign in, and sees the page then; at some addresses only, if it is a function. */
	needsUser?: NeedsUser;
	/** The page is for these users alone: others find none at its addresses, and a guest is asked to sign in. */
	role?: string;
}

type NeedsUser =
	| boolean
	| ((parameters: Readonly<Record<string, string | undefined>>) => boolean);

interface Declaration {
	isDisabled: boolean;
	needsUser: NeedsUser;
	role?: string | undefined;
}

/** The pages whose modules have been loaded, by pattern. */
const declarations = new Map<string, Declaration>();

const PARAMETER = /:([^/:?]+)(\??)/g;

const withoutEnd = (path: string) => path.replace(/(?<=.)\/$/, "");

/** Where the browser stood when a page last looked at its address. */
let previousPath = "";

type Fields = Record<string, unknown>;

/** The address that a page's values make up; nothing while one is missing. */
function pathOf(
	page: ComponentElement,
	pattern: string,
	defaults: Fields,
): string | undefined {
	const values = page as unknown as Fields;
	let isComplete = true;
	const path = pattern.replace(
		PARAMETER,
		(_, name: string, optional: string) => {
			const value = values[name] ?? defaults[name] ?? undefined;
			// What is no id reads as a record that the server doesn't know: it stays in the address.
			if (value === undefined ? !optional : Number(value) < 0)
				isComplete = false;
			return value === undefined ? "" : segment(value);
		},
	);
	if (!isComplete) return undefined;
	return new URL(withoutEnd(path), location.origin).pathname;
}

/** A page keeps only the state that its pattern holds. */
function resetOthers(page: ComponentElement, defaults: Fields): void {
	const { attributes, parameters } = page.constructor as PageClass;
	for (const { name, property } of attributes.values()) {
		if (parameters?.includes(property)) continue;
		const value = defaults[property];
		if (value) Object.assign(page, { [property]: value });
		else page.removeAttribute(name);
	}
}

/** What a path says, however it encodes it: a mail's link may write "%40" for an "@". */
const meaning = (path: string) =>
	JSON.stringify(path.split("/").map(fromSegment));

function writeAddress(path: string): void {
	const present = urlRouter.pathname();
	// What a page fills in by itself is no step that the user would want to go back over.
	const isFilledIn = path.startsWith(`${present}/`) && present !== previousPath;
	const isWritten =
		meaning(path) === meaning(present) ||
		urlRouter.rewrite(path, { replace: isFilledIn });
	if (isWritten) previousPath = path;
}

/**
 * Declares a page: an element (namespace `zxt`) that answers the addresses of a pattern, such as
 * "/tournaments/:sport/:tab", and of its leading parts. The parameters are set on the element, and
 * when it changes one of them the address follows. `defaults` stand in for what is missing.
 *
 * The page also needs an entry in the registry, `pages/index.ts`.
 */
export function Page(
	pattern: string,
	defaults: Fields = {},
	{ disabled, role, needsUser = Boolean(role), ...options }: PageOptions = {},
) {
	return <C extends ComponentClass>(
		declared: C,
		context: ClassDecoratorContext<C>,
	): C => {
		const isDisabled = Boolean(disabled?.());
		declarations.set(pattern, { isDisabled, needsUser, role });
		const parameters = [...pattern.matchAll(PARAMETER)].map(([, name]) => name);
		Object.assign(declared, { parameters });

		const { changed } = declared.prototype as ComponentElement;
		const scheduled = new WeakMap<ComponentElement, Changes>();
		declared.prototype.changed = function (
			this: ComponentElement,
			changes: Changes,
		) {
			const gathered = scheduled.get(this);
			if (gathered) {
				for (const [name, change] of changes) gathered.set(name, change);
				return;
			}
			scheduled.set(this, new Map(changes));
			nextFrame(() => {
				const all = scheduled.get(this) as Changes;
				scheduled.delete(this);
				if (!this.isConnected) return;
				// One that another page places has no address.
				if (this.getRootNode() === document) {
					const path = pathOf(this, pattern, defaults);
					resetOthers(this, defaults);
					if (path) writeAddress(path);
				}
				this.render();
				changed?.call(this, all);
			});
		};
		return Component("zxt", options)(declared, context);
	};
}

/** "/a/:b/:c" answers "/a", "/a/:b" and "/a/:b/:c". */
function leadingParts(pattern: string): string[] {
	const pieces = pattern.split(":");
	return pieces.map((_, index) =>
		withoutEnd(pieces.slice(0, index + 1).join(":")),
	);
}

/** For which pattern the tab was loaded afresh, and why. */
const RELOADED = "page:reloaded";

async function tell(key: string, level: string): Promise<void> {
	notify(await translate(key), { level, timeout: A_WHILE });
}

/**
 * A module that can't be loaded has usually gone with a new version of the site, whose own modules
 * come with a reload. Without the site, or when that didn't help, the user is told.
 */
async function recover(
	failure: unknown,
	pattern: string,
	{ signal }: Request,
): Promise<void> {
	const obstacle = await obstacleOf(failure);
	// The visitor has gone elsewhere, and may be busy there.
	if (signal.aborted) return;
	const mayReload = ["new_version", "missing", "overdue"].includes(obstacle);
	if (mayReload && !tabStore.getItem(RELOADED)?.endsWith(` ${pattern}`)) {
		tabStore.setItem(RELOADED, `${obstacle} ${pattern}`);
		// Or the next page would do the same again, for ever.
		if (tabStore.outlastsPage(RELOADED)) {
			location.reload();
			return;
		}
	}
	console.error(failure);
	if (obstacle === "unanswered") renewLater(signal);
	await tell(obstacleKey(obstacle), "danger");
}

/** Asks for the page again once there is a connection, unless the visitor has gone elsewhere. */
function renewLater(signal: AbortSignal): void {
	const renew = () => urlRouter.renew();
	emitter.on("socket:return", renew);
	signal.addEventListener("abort", () => emitter.off("socket:return", renew));
}

/** Ends a recovery, and says why the page was loaded afresh. */
function recovered(pattern: string): void {
	const reason = tabStore.getItem(RELOADED);
	if (!reason?.endsWith(` ${pattern}`)) return;
	tabStore.removeItem(RELOADED);
	if (reason.startsWith("new_version"))
		tell("failure.updated", "success").catch(console.warn);
}

type Load = PageEntry["load"];

/** Loads a page's module once; after a failure the next visit asks again. */
function loader({ load }: { load: Load }): Load {
	let loading: ReturnType<Load> | undefined;
	return () => {
		loading ??= inGoodTime(load).catch((error) => {
			loading = undefined;
			throw error;
		});
		return loading;
	};
}

/** What a page's module exports; nothing when it can't be had, which the user hears. */
async function bring(
	load: Load,
	pattern: string,
	request: Request,
): Promise<PageFactory | undefined> {
	try {
		const { default: found } = await load();
		recovered(pattern);
		return found;
	} catch (error) {
		await recover(error, pattern, request);
		return undefined;
	}
}

/** Stands in for a page that needs a user. */
const loadMembers = loader({
	load: () => import("./pages/members/members.page"),
});

function pageHandler(pattern: string, load: Load): Handler {
	let page: PageFactory | undefined;

	// Nothing waits once the module is there: the page shows at once.
	return async (request, next) => {
		page ??= await bring(load, pattern, request);
		if (!page) return;
		const declaration = declarations.get(pattern);
		if (!declaration)
			throw new Error(`The page of ${pattern} declares another pattern.`);
		const { isDisabled, needsUser, role } = declaration;
		const user = signedIn();
		if (isDisabled || (role && user && user.role !== role)) {
			next();
			return;
		}
		const isForUsers =
			typeof needsUser === "function" ? needsUser(request.params) : needsUser;
		const isClosed = isForUsers && !user;
		const shown = isClosed
			? await bring(loadMembers, "members", request)
			: page;
		if (shown && !request.signal.aborted) request.render?.(shown);
	};
}

const loadMissing = loader({
	load: () => import("./pages/missing/missing.page"),
});

/** Answers the addresses that no page has. */
export async function showMissing(request: Request): Promise<void> {
	const page = await bring(loadMissing, "missing", request);
	if (page && !request.signal.aborted) request.render?.(page);
}

/** Lets the pages answer their addresses. The first page whose pattern fits an address shows it. */
export function register(pages: readonly PageEntry[]): void {
	for (const entry of pages) {
		const load = loader(entry);
		const handler = pageHandler(entry.pattern, load);
		// What goes wrong is told when the page has to answer.
		const prepare = () => load().catch(() => {});
		for (const part of leadingParts(entry.pattern))
			urlRouter.route(part, handler, prepare);
	}
}

export default Page;
