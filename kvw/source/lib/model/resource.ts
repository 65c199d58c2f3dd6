// biome-ignore-all lint/complexity/noThisInStatic: a static operation is that of the class it is called on
import { config } from "../../services/config";
import { attempt } from "../../services/network/attempts";
import { signedIn } from "../../services/network/login-token";
import {
	type Ask,
	authorization,
	inTime,
	queryify,
	readAnswer,
	readJson,
	refusal,
	request,
	StrayAnswer,
	segment,
} from "../../services/network/request";
import { Base } from "./base";
import { Intention, isOpenFor } from "./intentions";
import { mergeAs, send, settle } from "./late";
import { decapitalize } from "./names";
import { loadClasses } from "./on-demand";
import { modelsOf } from "./store";
import type { Answer, Key, RecordsOf } from "./types";

/** The reads in flight. */
export const pending: Promise<unknown>[] = [];

/**
 * Parameters of a request. `$reload` isn't sent: it asks for a new read, which whoever asks at the
 * same moment, or without it, shares. So does `x`, the time, which is sent: nothing on the way can
 * answer in the server's place. The answer is kept as if it had none.
 */
export type Params = { $reload?: boolean; x?: number; [name: string]: unknown };

type Made<R> = new () => R;
type Action = Key | undefined;
type Receiver = Resource<object> | typeof Resource<object>;
interface Read {
	answer: Promise<object>;
	source: ReturnType<typeof send>;
	begun: number;
	/** In flight, and so new that nothing can have changed on the server since. */
	isJustSent: boolean;
}

/** The answers of each class's reads; a save drops those of its whole API. */
const caches = new WeakMap<object, Map<string, Read>>();

function cacheOf(owner: object): Map<string, Read> {
	let cache = caches.get(owner);
	if (!cache) {
		cache = new Map();
		caches.set(owner, cache);
	}
	return cache;
}

/** So many milliseconds all who need the same hear of a failure, before it is asked for again. */
const FAILURE_KEPT = 1000;

/** What drops the failures that are kept. */
const keptFailures = new Set<() => void>();

/** For who tries again: he wants another answer. */
export function forgetFailures(): void {
	for (const drop of keptFailures) drop();
}

const isRecord = (receiver: Receiver): receiver is Resource<object> =>
	receiver instanceof Base;

const classOf = (receiver: Receiver) =>
	(isRecord(receiver)
		? receiver.constructor
		: receiver) as typeof Resource<object>;

// An action may be a path of its own, such as "relevant/predictions".
const path = (action: Key) => String(action).split("/").map(segment).join("/");

function makeUrl(receiver: Receiver, action: Action): string {
	const { root, path: resource } = classOf(receiver);
	const id = isRecord(receiver) ? config.getId(receiver) : null;
	const isStored =
		id !== null && !(Number(id) < 0) && String(id) !== String(action);
	return [root, resource, isStored && segment(id), action && path(action)]
		.filter(Boolean)
		.join("/");
}

const headers = (hasContentType: boolean): HeadersInit => ({
	Accept: "application/json",
	...(hasContentType && { "Content-Type": "application/json" }),
	Authorization: authorization(),
	...config.headers,
});

/** Refused for who asks, or how often, before anybody has looked at what is sent. */
const isTurnedAway = ({ status }: Response) => [401, 403, 429].includes(status);

/** Refused for what is sent. A server that has failed, or lost its patience, may have carried it out. */
const isRefused = (response: Response) =>
	response.status >= 400 &&
	response.status < 500 &&
	response.status !== 408 &&
	!isTurnedAway(response);

/** Whether an answer holds what tells that something paid was stored. */
function hasReceipt(
	owner: typeof Resource<object>,
	answer: object,
	action: Action,
): boolean {
	const {
		className,
		receipt = decapitalize(className),
		storingActions = [],
	} = owner;
	const isStoring =
		action === undefined || storingActions.includes(`${action}`);
	if (!receipt || !isStoring) return true;
	const stored = (answer as Record<string, unknown>)[receipt];
	return Array.isArray(stored) || isStoredId(config.getId(stored as object));
}

/** What a write is for, be it a new record or an action. */
function purposeOf(
	owner: typeof Resource<object>,
	address: string,
	action: Action,
	params: object = {},
): unknown {
	const { className, commonActions, path, purpose, root } = owner;
	if (commonActions?.includes(String(action))) return [root, path, action];
	if (action !== undefined) return address;
	const record = (params as Record<string, object>)[decapitalize(className)];
	return [root, path, purpose?.(record ?? params)];
}

/** Sends a record, or what an action needs. */
async function write(
	receiver: Receiver,
	method: "POST" | "PATCH",
	action: Action,
	params: object | undefined,
	{ isAction = action !== undefined } = {},
): Promise<unknown> {
	const owner = classOf(receiver);
	const address = makeUrl(receiver, action);
	const isForm = params instanceof FormData;
	const isEdit = method === "PATCH" && !isAction;
	const purpose = isEdit
		? undefined
		: purposeOf(owner, address, action, params);
	const intention =
		owner.isPaid && !isForm ? new Intention(purpose, params) : undefined;
	const source = send("write");
	const exchange = async (ask: Ask) => {
		const body = isForm ? params : JSON.stringify(intention?.body ?? params);
		const response = await ask(
			address,
			{ method, headers: headers(!isForm), body },
			intention?.interrupt,
		);
		// Who does so may say it with a web page.
		if (isTurnedAway(response)) intention?.turnAway();
		const answer = await readJson(response, { isWrite: true });
		return { answer, response };
	};
	try {
		const answer = await attempt(`${method} ${address}`, async () => {
			// A file may take as long as it needs.
			const { answer, response } = await (isForm
				? exchange(request)
				: inTime(exchange));
			if (!response.ok) {
				if (isRefused(response)) intention?.end();
				throw refusal(response, answer);
			}
			const stored = isAction ? action : undefined;
			if (intention && !hasReceipt(owner, answer, stored))
				throw new StrayAnswer("No record");
			return answer;
		});
		// What is stored is stored, even if a class for its answer can't be had.
		await loadClasses(owner, answer).catch(console.warn);
		const data = mergeAs(source, () => owner.resolve(answer));
		intention?.end();
		intention?.bring(data);
		return data;
	} catch (error) {
		intention?.bring(error as object);
		throw error;
	} finally {
		settle(source);
	}
}

/** An object in first place is the parameters. */
const sorted = (
	action?: Key | object,
	params?: object,
): [Action, object | undefined] =>
	typeof action === "object" && action !== null
		? [undefined, action]
		: [action ?? undefined, params];

function startRead(address: string): Read {
	const source = send("read");
	const answer = attempt(`GET ${address}`, () =>
		request(address, { headers: headers(false) }).then(readAnswer<object>),
	);
	const read = { answer, source, begun: Date.now(), isJustSent: true };
	const age = () => {
		read.isJustSent = false;
	};
	setTimeout(age);
	answer.then(age, age);
	return read;
}

async function load(
	receiver: Receiver,
	first?: Key | Params,
	second?: Params,
): Promise<unknown> {
	const [action, params] = sorted(first, second);
	const { $reload, x, ...asked } = (params ?? {}) as Params;
	const owner = classOf(receiver);
	const cache = cacheOf(owner);
	const url = makeUrl(receiver, action);
	const key = `${url}?${queryify(asked)}|${signedIn()?.id ?? ""}`;

	let read = cache.get(key);
	if (!read || (($reload || x) && !read.isJustSent)) {
		read = startRead(`${url}?${queryify({ ...asked, x })}`);
		cache.set(key, read);
	}
	const { answer, source } = read;
	const forget = () => {
		const drop = () => {
			keptFailures.delete(drop);
			if (cache.get(key) === read) cache.delete(key);
		};
		keptFailures.add(drop);
		setTimeout(drop, FAILURE_KEPT);
	};
	pending.push(answer);
	try {
		const data = await answer;
		// It tells nothing, so that whoever needs something asks again.
		if (!Object.keys(data).length) forget();
		await loadClasses(owner, data);
		return mergeAs(source, () => owner.resolve(data));
	} catch (error) {
		settle(source);
		forget();
		throw error;
	} finally {
		pending.splice(pending.indexOf(answer), 1);
	}
}

async function post(
	receiver: Receiver,
	first?: Key | object,
	second?: object,
): Promise<unknown> {
	const [action, params] = sorted(first, second);
	receiver.$isSubmitting = true;
	try {
		return await write(receiver, "POST", action, params);
	} finally {
		receiver.$isSubmitting = false;
	}
}

/** What has changed may be told by any answer of the same API. */
function dropReads(receiver: Receiver): void {
	for (const owner of Object.values(modelsOf(classOf(receiver))))
		caches.get(owner)?.clear();
}

const isStoredId = (id: unknown) =>
	Boolean(id) && (Number.isNaN(Number(id)) || Number(id) > 0);

async function save(
	receiver: Receiver,
	action: Action,
	params: object | undefined,
): Promise<unknown> {
	const id = config.getId(isRecord(receiver) ? receiver : params);
	const isStored = isStoredId(id);
	const answer = await write(
		receiver,
		isStored ? "PATCH" : "POST",
		action ?? (isStored ? (id as Key) : undefined),
		params,
		{ isAction: action !== undefined },
	);
	dropReads(receiver);
	return answer;
}

/** Deletes a record, or what an action names. What was paid for it is paid back: that has a `uuid`, too. */
async function destroy(
	receiver: Receiver,
	action: Action,
	params?: object,
): Promise<string> {
	const owner = classOf(receiver);
	const address = makeUrl(receiver, action);
	const intention = owner.isPaid
		? new Intention(["DELETE", address], params)
		: undefined;
	const exchange = async (ask: Ask) => {
		const body = JSON.stringify(intention?.body ?? params);
		const response = await ask(
			address,
			{ method: "DELETE", headers: headers(true), body },
			intention?.interrupt,
		);
		if (isTurnedAway(response)) intention?.turnAway();
		try {
			await readAnswer(response, { isWrite: true });
		} catch (error) {
			if (isRefused(response) && !(error instanceof StrayAnswer))
				intention?.end();
			const message = response.statusText;
			throw response.ok ? error : Object.assign(error as Error, { message });
		}
		return response.statusText;
	};
	try {
		const status = await attempt(`DELETE ${address}`, () => inTime(exchange));
		intention?.end();
		return status;
	} catch (error) {
		intention?.bring(error as object);
		throw error;
	} finally {
		// Without an answer, or when it was gone before, what is known of it is old all the same.
		dropReads(receiver);
	}
}

function purge(receiver: Receiver, action: Action): string[] {
	const cache = cacheOf(classOf(receiver));
	const start = makeUrl(receiver, action);
	const keys = [...cache.keys()].filter((key) => key.startsWith(start));
	for (const key of keys) cache.delete(key);
	return keys;
}

/** From the new record, or what is sent without one. */
// biome-ignore lint/suspicious/noExplicitAny: each class names the fields that it reads
type Purpose = (bought: any) => unknown;

type AnswerOf<R extends Base<object>> = Answer<RecordsOf<R>>;

/** The base class of the records that have a REST resource of their own, which `endpoint` names. */
export class Resource<
	Records extends object = GameRecords,
> extends Base<Records> {
	/** The path of the resource under the API root. */
	static path: string;
	/** Whether its writes move money: see `endpoint`. */
	static isPaid?: boolean;
	/** Tells apart what two new records are for: see `endpoint`. */
	static purpose?: Purpose | undefined;
	/** Its actions that are for the same, whichever record they start from. */
	static commonActions?: readonly string[] | undefined;
	/** What the answer to such a save holds, if not the record under its own name: see `endpoint`. */
	static receipt?: string | false;
	/** Its actions whose answers hold the same: see `endpoint`. */
	static storingActions?: readonly string[] | undefined;
	/** Set while the class itself is posting. */
	static $isSubmitting?: boolean;

	/**
	 * Whether the user has sent a new record that may be paid for: no service has said. The next one for the
	 * same takes its place, whatever it holds. Classes with a `purpose` need to know what is wanted.
	 */
	static mayBePaid(wanted?: object): boolean {
		return isOpenFor(purposeOf(this, "", undefined, wanted));
	}

	/** Reads an answer, shared by all who ask for the same address and parameters. */
	static load<R extends Resource<object>>(
		this: Made<R>,
		action?: Key | Params,
		params?: Params,
	): Promise<AnswerOf<R>> {
		return load(this as never, action, params) as Promise<AnswerOf<R>>;
	}

	static post<R extends Resource<object>>(
		this: Made<R>,
		action?: Key | object,
		params?: object,
	): Promise<AnswerOf<R>> {
		return post(this as never, action, params) as Promise<AnswerOf<R>>;
	}

	/** Stores parameters: anew, or changed when they hold a stored id. Drops the API's cached reads. */
	static save<R extends Resource<object>>(
		this: Made<R>,
		action?: Key | object,
		params?: object,
	): Promise<AnswerOf<R>> {
		return save(this as never, ...sorted(action, params)) as Promise<
			AnswerOf<R>
		>;
	}

	/** Deletes what the id or path names; a record with this id is removed. Drops the API's cached reads. */
	static async destroy(id: Key): Promise<unknown> {
		const status = await destroy(this, id);
		this.instances.get(config.models.primaryKey.type(id) as Key)?.remove();
		return status;
	}

	/** Drops the cached reads whose address starts with that of the action. */
	static purge(action?: Key): string[] {
		return purge(this, action);
	}

	/** Drops the cached reads, or those that were begun before a time. */
	static clearHTTPCache(before = Number.POSITIVE_INFINITY): void {
		const cache = cacheOf(this);
		for (const [key, { begun }] of cache) if (begun < before) cache.delete(key);
	}

	load(action?: Key | Params, params?: Params): Promise<Answer<Records>> {
		return load(this, action, params) as Promise<Answer<Records>>;
	}

	post(action?: Key | object, params?: object): Promise<Answer<Records>> {
		return post(this, action, params) as Promise<Answer<Records>>;
	}

	/** Stores the record, with the parameters beside it. Only one save runs at a time. */
	async save(first?: Key | object, second?: object): Promise<Answer<Records>> {
		if (this.$isSubmitting) throw { message: "Please wait." };
		const [action, params] = sorted(first, second);
		const name = decapitalize(classOf(this).className);
		this.$isSubmitting = true;
		try {
			return (await save(
				this,
				action,
				params instanceof FormData ? params : { [name]: this, ...params },
			)) as Answer<Records>;
		} finally {
			this.$isSubmitting = false;
		}
	}

	/**
	 * Deletes the record, or what an action names of it, such as "account_limits". Drops the API's cached
	 * reads.
	 */
	async destroy(first?: Key | object, second?: object): Promise<string> {
		const [action, params] = sorted(first, second);
		// Without an id the address would be that of all records.
		if (!action && !isStoredId(this.id)) {
			this.remove();
			return "";
		}
		const status = await destroy(this, action, params);
		if (!action || String(action) === String(this.id)) this.remove();
		return status;
	}

	purge(action?: Key): string[] {
		return purge(this, action);
	}

	/**
	 * Gives the address of the record, or of an action: `team.url("@me")`. Some records have a field of
	 * this name, which goes before.
	 */
	// biome-ignore lint/suspicious/noExplicitAny: a text in classes with such a field
	declare url: any;

	static {
		Object.defineProperty(this.prototype, "url", {
			configurable: true,
			get(this: Resource<object>) {
				return (action?: Key): string => makeUrl(this, action);
			},
			set(this: Resource<object>, value: unknown) {
				Object.defineProperty(this, "url", {
					configurable: true,
					enumerable: true,
					writable: true,
					value,
				});
			},
		});
	}
}

/**
 * Binds a class to a REST resource, such as "fantasy_teams". The API root is taken now: the
 * configuration must be complete before a record module loads.
 *
 * Records that cost or bring somebody money are declared with `isPaid`:
 *
 *     @endpoint("bet_slips", { isPaid: true })
 *
 * Then all that `save`, `post` and `destroy` send carries a `uuid` beside the record or the parameters,
 * and the server charges, or pays back, once however often it arrives. Until it has accepted or refused
 * the request, the next one for the same purpose has the same `uuid`, whatever else has changed. That is
 * the next new record of the class, or the same action of the same record. `purpose` tells apart what
 * people may buy side by side, such as entries, and `commonActions` names actions that don't depend on
 * the record:
 *
 *     purpose: ({ tournamentId }) => tournamentId
 *
 * Screens pay with `pay` of `services/payments/pay`, which tells people what has become of it.
 *
 * A successful answer without the stored record tells nothing: the save fails as if there was none.
 * `receipt` names what such an answer holds in its place, or is false where any success will do, as it
 * does for actions, but for those that `storingActions` names.
 */
export function endpoint(
	resource: string,
	options: {
		root?: string;
		isPaid?: boolean;
		purpose?: Purpose;
		commonActions?: readonly string[];
		receipt?: string | false;
		storingActions?: readonly string[];
	} = {},
) {
	return <C extends abstract new () => Resource<object>>(
		owner: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const define = (name: string, value: unknown) =>
			Object.defineProperty(owner, name, {
				configurable: true,
				writable: true,
				value,
			});
		define("path", resource);
		// An address that the page leaves blank is not configured.
		define("root", options.root || config.root || "");
		define("isPaid", options.isPaid ?? false);
		define("purpose", options.purpose);
		define("commonActions", options.commonActions);
		define("receipt", options.receipt);
		define("storingActions", options.storingActions);
	};
}
