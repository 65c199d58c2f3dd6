import { config } from "../config";
import { writeQuery } from "./query";

interface EarlyAnswer {
	answer: Promise<Response>;
	/** The login token that it was asked for with; none where everybody gets the same. */
	token?: string | undefined;
}

declare global {
	/** What the host page has asked for before any module had come, by address. */
	var headStart: Map<unknown, EarlyAnswer> | undefined;
}

const platformFetch = globalThis.fetch.bind(globalThis);
const unanswered = new WeakSet<object>();
const statuses = new WeakMap<object, number>();

let isOurs = (_token: string): boolean => false;

/** Early answers serve only where `test` says that their login token is one of whoever is signed in. */
export const checkEarlyAnswers = (test: typeof isOurs): void => {
	isOurs = test;
};

/** Each answer serves once: who asks again wants news. */
function early(address: unknown): Promise<Response> | undefined {
	const { answer, token } = globalThis.headStart?.get(address) ?? {};
	globalThis.headStart?.delete(address);
	return token === undefined || isOurs(token) ? answer : undefined;
}

type Preparation = (address: string) => Promise<unknown> | undefined;

let prepare: Preparation | undefined;

/** Lets requests that tell who is signed in wait for what `preparation` gives: the app renews a session there. */
export const beforeRequests = (preparation: Preparation): void => {
	prepare = preparation;
};

/** The request with the token that is there after a renewal; nothing when it needs none. */
function renewed(
	address: unknown,
	options: RequestInit = {},
): Promise<RequestInit> | undefined {
	const headers = new Headers(options.headers);
	if (!headers.has("Authorization")) return undefined;
	return prepare?.(String(address))?.then(() => {
		headers.set("Authorization", authorization());
		return { ...options, headers };
	});
}

/** People wait no longer than this for an answer. */
const PATIENCE = 30_000;

/**
 * A read without an answer is broken off: it would hold one of the browser's few connections, and keep
 * all who ask the same waiting.
 */
const limited = (options: RequestInit = {}): RequestInit =>
	/^(GET|HEAD)$/.test(options.method ?? "GET")
		? { signal: AbortSignal.timeout(PATIENCE), ...options }
		: options;

/**
 * The platform's `fetch` as it stood when the library loaded: a host page that replaces it later
 * doesn't change our requests. What the host page has asked for already isn't asked for again.
 */
export const request: typeof fetch = async (address, options) => {
	try {
		const begun = early(address);
		// All others are sent at once, within the caller's turn.
		const answer = begun && (await begun);
		// One that was refused may have been asked for with a token that has been renewed since.
		if (answer && ![401, 403].includes(answer.status)) return answer;
		const renewal = prepare && renewed(address, options);
		const sent = renewal ? await renewal : options;
		return await platformFetch(address, limited(sent));
	} catch (error) {
		unanswered.add(error as object);
		throw error;
	}
};

/** Whether the failure is that of a request that got no answer at all. */
export const isUnanswered = (error: unknown): boolean =>
	unanswered.has(error as object);

/**
 * The answer to a request that changes something. One that never comes fails like a request without an
 * answer; the server may still carry it out. Reads have their limit in `request`.
 */
export function inTime<T>(answer: Promise<T>): Promise<T> {
	return new Promise((resolve, reject) => {
		const timer = setTimeout(() => {
			const error = new DOMException("No answer in time", "TimeoutError");
			unanswered.add(error);
			reject(error);
		}, PATIENCE);
		answer.then(resolve, reject).finally(() => clearTimeout(timer));
	});
}

/** An answer that the service can't have meant: a web page, a part of its JSON, nothing at all. */
export class StrayAnswer extends Error {
	override name = "StrayAnswer";
}

/** An answer with all that was asked for. */
export type Complete<Answer, Name extends keyof Answer> = Answer & {
	[N in Name]-?: NonNullable<Answer[N]>;
};

/**
 * An answer with the records, or lists of them, that were asked for. One without them fails: it doesn't
 * even say that there are none. Tasks do this by
 * themselves (`task.ts`).
 */
export function complete<Answer extends object, Name extends keyof Answer>(
	answer: Answer,
	...names: readonly Name[]
): Complete<Answer, Name> {
	for (const name of names) {
		const value = answer[name];
		if (typeof value !== "object" || value === null)
			throw new StrayAnswer(`No ${String(name)}`);
	}
	return answer as Complete<Answer, Name>;
}

const statusOf = ({ status, statusText }: Response) =>
	`${status} (${statusText})`;

/**
 * Reads what a service says, be it an answer or a refusal: an object or a list. All else fails. Only
 * to a request that changes something may a service say nothing, which means that it is done.
 */
export async function readJson<T = object>(
	response: Response,
	{ isWrite = false } = {},
): Promise<T> {
	let text: string;
	try {
		text = await response.text();
	} catch (error) {
		unanswered.add(error as object);
		throw error;
	}
	if (isWrite && response.ok && !text) return {} as T;
	try {
		const body: unknown = JSON.parse(text);
		if (typeof body === "object") return (body ?? {}) as T;
	} catch {}
	throw new StrayAnswer(statusOf(response));
}

/** The refusal of a service as an error, with all that the service says of it. */
export const refusal = (response: Response, body: object): Error => {
	const error = Object.assign(new Error(statusOf(response)), body);
	statuses.set(error, response.status);
	return error;
};

/** Whether a service has none of what it was asked for, or not for this user. */
export const isMissing = (error: unknown): boolean =>
	[403, 404].includes(statuses.get(error as object) ?? 0);

/** Whether what was to be changed or deleted isn't there any more. */
export const isGone = (error: unknown): boolean =>
	[404, 410].includes(statuses.get(error as object) ?? 0);

/** Whether a service says no because of how things stand by now, not because of who asks. */
export const isTooLate = (error: unknown): boolean =>
	[409, 410, 422].includes(statuses.get(error as object) ?? 0);

/** As `readJson`, but an unsuccessful answer fails, too. */
export async function readAnswer<T = object>(
	response: Response,
	options?: { isWrite?: boolean },
): Promise<T> {
	const body = await readJson<T & object>(response, options);
	if (response.ok) return body;
	throw refusal(response, body);
}

/**
 * The value of the Authorization header for the three APIs, and for them alone. The servers take
 * the third word of a guest for no valid token.
 */
export const authorization = (token = config.token): string =>
	`Bearer ${config.whiteLabel} ${token || "guest"}`;

// Only what would be misread is encoded: addresses stay readable.
const encoded = (text: unknown, misread: RegExp) =>
	String(text).replace(misread, encodeURIComponent);

/** Dots alone in a segment, or between slashes: they lead upwards, also when they are encoded once. */
const UPWARDS = /(?<=^|%2F|%5C)\.{1,2}(?=$|%2F|%5C)/g;

/**
 * A value as one segment of a path, whatever it holds: much of it comes from addresses, and must lead to
 * no other resource. Browsers take a backslash for a slash, and nginx decodes slashes before it follows
 * the dots.
 */
export const segment = (value: unknown): string =>
	encoded(value, /[%&#+?/\\\s\p{Cc}]/gu).replace(UPWARDS, (dots) =>
		dots.replaceAll(".", "%252E"),
	);

/**
 * Parameters as the text of a query: lists as `name[]=a&name[]=b`, records as `name[key]=value`;
 * what has no value is left out.
 */
export const queryify = (params: object = {}): string =>
	writeQuery(params, (text) => encoded(text, /[%&#+\s]/g));

/** The value that a segment was made from; a text that no encoder wrote stays as it is. */
export function fromSegment(text: string): string {
	try {
		return decodeURIComponent(text);
	} catch {
		return text;
	}
}
