import { stringify } from "qs";
import { config } from "./config";

const platformFetch = globalThis.fetch.bind(globalThis);
const unanswered = new WeakSet<object>();

/**
 * The platform's `fetch` as it stood when the library loaded: a host page that replaces it later
 * doesn't change our requests.
 */
export const request: typeof fetch = async (...args) => {
	try {
		return await platformFetch(...args);
	} catch (error) {
		unanswered.add(error as object);
		throw error;
	}
};

/** Whether the failure is that of a request that got no answer at all. */
export const isUnanswered = (error: unknown): boolean =>
	unanswered.has(error as object);

/**
 * The value of the Authorization header for the three APIs, and for them alone. The servers take
 * the third word of a guest for no valid token.
 */
export const authorization = (token = config.token): string =>
	`Bearer ${config.whiteLabel} ${token || "guest"}`;

// Only what would be misread is encoded: addresses stay readable.
const encoded = (text: unknown, misread: RegExp) =>
	String(text).replace(misread, encodeURIComponent);

/** A value as one segment of a path. */
export const segment = (value: unknown): string =>
	encoded(value, /[%&#+?/\s]/g);

/**
 * Parameters as the text of a query: lists as `name[]=a&name[]=b`, records as `name[key]=value`;
 * what has no value is left out.
 */
export const queryify = (params: object = {}): string =>
	stringify(params, {
		arrayFormat: "brackets",
		skipNulls: true,
		encoder: (text) => encoded(text, /[%&#+\s]/g),
	});

/** The value that a segment was made from; a text that no encoder wrote stays as it is. */
export function fromSegment(text: string): string {
	try {
		return decodeURIComponent(text);
	} catch {
		return text;
	}
}
