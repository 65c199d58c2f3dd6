import { failureText } from "../overlays/notify";

/** A status such as "500 (Internal Server Error)" stands there when the wallet gives no reason. */
const isSentence = (words: string) =>
	/\s/.test(words) && !/^\d{3} \(/.test(words);

/** Why the wallet takes no payment. Its own sentences stay as they come, a key is shown by its text. */
export async function walletRefusal(failure: unknown): Promise<string> {
	const { error, message } = failure as { error?: string; message?: string };
	const words = message || error || "";
	return isSentence(words) ? words : failureText({ message: words });
}
