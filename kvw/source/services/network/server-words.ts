import { translate } from "../texts/translation";
import { failureKey, isUnsent } from "./failure";

/**
 * Why something failed, as operators need it: in the server's own words, whether or not there is a text
 * for them. What no server has looked at is told in ours.
 */
export async function serverWords(error: unknown): Promise<string> {
	const words = failureKey(error);
	const isOurs = words.startsWith("failure.") || isUnsent(error);
	return isOurs ? translate(words) : words;
}

/**
 * The same where administrators get in each other's way: what the server has a key for is told in a sentence,
 * if there is one.
 */
export async function wordsOrText(error: unknown): Promise<string> {
	const text = await translate<unknown>(failureKey(error));
	// A single word may be the name of a whole table.
	return typeof text === "string" ? text : serverWords(error);
}
