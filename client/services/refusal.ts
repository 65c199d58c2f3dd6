import {
	failureKey,
	isUnsent,
} from "../../kvw/source/services/network/failure";
import { isUnanswered } from "../../kvw/source/services/network/request";
import type { Translate } from "../../kvw/source/services/texts/translation";

const isSentence = (key: string) => /\s/.test(key);

/**
 * The key under which a screen keeps its words for a failed request: the server's own, behind the
 * screen's prefix. Without a connection, or a user, all screens say the same.
 */
export function refusalKey(error: unknown, prefix = ""): string {
	if (isUnanswered(error)) return "@prompt.offline";
	const key = failureKey(error);
	if (isUnsent(error)) return `@${key}`;
	return isSentence(key) ? key : prefix + key;
}

/** Whether the server has said why it refuses, rather than not answered as it should. */
export const isReasoned = (error: unknown): boolean =>
	!failureKey(error).startsWith("failure.");

/** Such a key in words: general ones where the screen has none of its own. */
export const refusalText = (t: Translate, key: string): string =>
	t(key, {}, isSentence(key) ? key : t("@failure.unknown"));
