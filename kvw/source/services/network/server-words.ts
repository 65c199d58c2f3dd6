import { translate } from "../texts/translation";
import { failureKey } from "./failure";

/**
 * Why something failed, as operators need it: in the server's own words, whether or not there is a text
 * for them.
 */
export async function serverWords(error: unknown): Promise<string> {
	const words = failureKey(error);
	return words.startsWith("failure.") ? translate(words) : words;
}
