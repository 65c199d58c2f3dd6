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

type Preparation = (
	address: string,
	isWrite: boolean,
) => Promise<unknown> | undefined;

let prepare: Preparation | undefined;

/**
 * Lets requests that tell who is signed in wait for what `preparation` gives: the app renews a session
 * there. One that gives a response answers in place of the service.
 */
export const beforeRequests = (preparation: Preparation): void => {
	prepare = preparation;
};

/** A request that a service has turned away, as it doesn't know who asks. */
export interface Unrecognized {
	address: string;
	isWrite: boolean;
	/** The login token that it was sent with; a guest has none. */
	token: string | undefined;
}

type Introduction = (request: Unrecognized) => Promise<boolean | Response>;

let introduce: Introduction | undefined;

/**
 * Lets `introduction` see to it that a service knows who asks: the app renews the session there, or has
 * people sign in. It tells whether the request can be sent again, or gives another answer to it.
 */
export const whenUnrecognized = (introduction: Introduction): void => {
	introduce = introduction;
};

/**
 * For a service that has answered a user as it does a guest, in place of turning him away. Tells whether it
 * knows him by now, so that the same can be asked again.
 */
export const isIntroduced = async (
	address: string,
	token: string | undefined,
): Promise<boolean> =>
	(await introduce?.({ address, isWrite: false, token })) === true;

const isRead = ({ method = "GET" }: RequestInit = {}) =>
	/^(GET|HEAD)$/.test(method);

/** The same request with the login token that there is by now. */
function withToken(options: RequestInit = {}): RequestInit {
	const headers = new Headers(options.headers);
	headers.set("Authorization", authorization());
	return { ...options, headers };
}

/** Waits for what a request needs before it can be sent: a renewal of the session, or people who sign in. */
type Wait = <T>(event: Promise<T>) => Promise<T>;

/**
 * Hears that a request was turned away, before anybody is asked to sign in for it. What it gives makes the
 * body that is sent then.
 */
type Interrupted = () => () => string;

/** Sends a request that people may have to sign in for. */
export type Ask = (
	address: Parameters<typeof fetch>[0],
	options?: RequestInit,
	interrupted?: Interrupted,
) => Promise<Response>;

const authorizationOf = ({ headers }: RequestInit = {}) =>
	new Headers(headers).get("Authorization");

/** The request with the token that is there after a renewal, or its answer; nothing when it needs none. */
function renewed(
	address: unknown,
	options: RequestInit | undefined,
	waitFor: Wait,
): Promise<RequestInit | Response> | undefined {
	if (!authorizationOf(options)) return undefined;
	const renewal = prepare?.(String(address), !isRead(options));
	return (
		renewal &&
		waitFor(renewal).then((answer) =>
			answer instanceof Response ? answer : withToken(options),
		)
	);
}

/** Sends a request; one that is turned away again, once the service knows who asks. */
async function send(
	address: Parameters<typeof fetch>[0],
	options: RequestInit | undefined,
	waitFor: Wait,
	isAwaited: () => boolean,
	interrupted?: Interrupted,
): Promise<Response> {
	const response = await platformFetch(address, limited(options));
	const token = authorizationOf(options)?.split(" ").at(-1);
	const isTurnedAway = response.status === 401 && isAwaited();
	if (!isTurnedAway || !introduce || !token) return response;
	const resume = interrupted?.();
	const introduction = introduce({
		address: String(address),
		isWrite: !isRead(options),
		token: token === GUEST ? undefined : token,
	});
	const answer = await waitFor(introduction);
	if (answer instanceof Response) return answer;
	if (!answer) return response;
	const again = withToken(options);
	if (resume) again.body = resume();
	return send(address, again, waitFor, isAwaited, interrupted);
}

/** People wait no longer than this for an answer. */
const PATIENCE = 30_000;

/**
 * A read without an answer is broken off: it would hold one of the browser's few connections, and keep
 * all who ask the same waiting.
 */
const limited = (options: RequestInit = {}): RequestInit =>
	isRead(options)
		? { signal: AbortSignal.timeout(PATIENCE), ...options }
		: options;

/**
 * The platform's `fetch` as it stood when the library loaded: a host page that replaces it later
 * doesn't change our requests. What the host page has asked for already isn't asked for again.
 */
export async function request(
	address: Parameters<typeof fetch>[0],
	options?: RequestInit,
	interrupted?: Interrupted,
	waitFor: Wait = (event) => event,
	isAwaited = () => true,
): Promise<Response> {
	try {
		const begun = early(address);
		// All others are sent at once, within the caller's turn.
		const answer = begun && (await begun);
		// One that was refused may have been asked for with a token that has been renewed since.
		if (answer && ![401, 403].includes(answer.status)) return answer;
		const renewal = prepare && renewed(address, options, waitFor);
		const sent = renewal ? await renewal : options;
		if (sent instanceof Response) return sent;
		return await send(address, sent, waitFor, isAwaited, interrupted);
	} catch (error) {
		unanswered.add(error as object);
		throw error;
	}
}

/** Whether the failure is that of a request that got no answer at all. */
export const isUnanswered = (error: unknown): boolean =>
	unanswered.has(error as object);

/**
 * The answer to a request that changes something, which `exchange` sends with what it is given, or a
 * module that an answer needs. One that never comes fails like a request without an answer; the server may
 * still carry it out. Reads have their limit in `request`.
 */
export function inTime<T>(exchange: (ask: Ask) => Promise<T>): Promise<T> {
	return new Promise((resolve, reject) => {
		let timer: ReturnType<typeof setTimeout>;
		let isOver = false;
		const begin = () => {
			timer = setTimeout(() => {
				isOver = true;
				const error = new DOMException("No answer in time", "TimeoutError");
				unanswered.add(error);
				reject(error);
			}, PATIENCE);
		};
		/** People may take longer than that to sign in. */
		const pause: Wait = (event) => {
			clearTimeout(timer);
			return event.finally(begin);
		};
		begin();
		exchange((address, options, interrupted) =>
			// Once people have read that there is no answer, they are not asked to sign in for it.
			request(address, options, interrupted, pause, () => !isOver),
		)
			.then(resolve, reject)
			.finally(() => clearTimeout(timer));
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

/** Lets `isMissing` and the like tell of a failure what kind it is. */
export function noteStatus<T extends object>(
	{ status }: Response,
	failure: T,
): T {
	statuses.set(failure, status);
	return failure;
}

/** The refusal of a service as an error, with all that the service says of it. */
export const refusal = (response: Response, body: object): Error =>
	noteStatus(response, Object.assign(new Error(statusOf(response)), body));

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

/** The servers take it for no valid token. */
const GUEST = "guest";

/** The value of the Authorization header for the three APIs, and for them alone. */
export const authorization = (token = config.token): string =>
	`Bearer ${config.whiteLabel} ${token || GUEST}`;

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
