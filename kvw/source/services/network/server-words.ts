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
