import { failureText } from "../overlays/notify";
import { translate } from "../texts/translation";

/** Why the wallet takes no payment: in its own words, unless they are the key of a text. */
export async function walletRefusal(failure: unknown): Promise<string> {
	const { error, message } = failure as { error?: string; message?: string };
	// A status such as "500 (Internal Server Error)" stands there when the wallet gives no message.
	const words = /^\d{3} \(/.test(message ?? "") ? error : message || error;
	if (!words) return failureText({});
	if (/\s/.test(words)) return words;
	const text: unknown = await translate(words);
	// A single word may be the name of a whole table.
	return typeof text === "string" ? text : words;
}
