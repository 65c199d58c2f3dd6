import { isUnanswered } from "./request";

/**
 * The translation key of a failure, from the root of the table: what the server says, else our own
 * text for a request that got no answer, else a general one.
 */
export function failureKey(error: unknown): string {
	if (isUnanswered(error)) return "failure.unanswered";
	const { error: key, message } = (error ?? {}) as Record<string, unknown>;
	if (typeof key === "string" && key) return key;
	// The messages of the browser's own errors are for engineers.
	const isNative = error instanceof Error && error.name !== "Error";
	return typeof message === "string" && message && !isNative
		? message
		: "failure.unknown";
}

/**
 * Whether nothing was done because nobody is signed in any more: he hasn't wanted to sign in again, or
 * couldn't. It can be sent once more as it is. Every screen says so in the words of the failure's own key.
 */
export const isUnsent = (error: unknown): boolean =>
	["failure.not_sent", "user.not_logged_in"].includes(failureKey(error));
