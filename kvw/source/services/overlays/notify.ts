import "../../atoms/notification/notification";
import { e } from "../../lib/e";
import { whenTriedAgain } from "../network/attempts";
import { failureKey } from "../network/failure";
import { translate } from "../texts/translation";

export interface ToastOptions {
	/** "success", "danger" or "warning". */
	level?: string;
	/** Milliseconds until the toast goes by itself; without it, it stays until it is clicked. */
	timeout?: number;
	/** The text is markup, made from a translation with `t.html`. */
	markup?: boolean;
	/** The failure that it tells of: the toast goes as soon as the same is tried again. */
	about?: unknown;
}

/** How long a toast stays for people who may be busy with something else by now. */
export const A_WHILE = 10_000;

/** Shows a toast with a text. A text in place of the options is the level. */
export function notify(
	text: string,
	options: string | ToastOptions = {},
): HTMLElement {
	const { about, markup, ...properties }: ToastOptions =
		typeof options === "string" ? { level: options } : options;
	const toast = e(
		"kv-notification",
		properties,
		markup ? { innerHTML: text } : text,
	);
	document.body.append(toast);
	whenTriedAgain(about, () => toast.remove());
	return toast;
}

/** Why something failed, in words for the user. What the service says of it in `details` fills them. */
export async function failureText(error: unknown): Promise<string> {
	const key = failureKey(error);
	const { details } = Object(error) as { details?: unknown };
	const text = await translate(key, Object(details));
	// A key without a text, or a bare status, says nothing to a user.
	return text === key ? translate("failure.unknown") : text;
}

/** Tells the user why something failed. */
export async function notifyFailure(
	error: unknown,
	timeout = A_WHILE,
): Promise<HTMLElement> {
	const text = await failureText(error);
	return notify(text, { level: "danger", timeout, about: error });
}

export default notify;
