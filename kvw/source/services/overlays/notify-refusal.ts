import { serverWords } from "../network/server-words";
import { A_WHILE, notify } from "./notify";

/** Tells operators why something failed, in the server's own words. */
export async function notifyRefusal(
	error: unknown,
	timeout = A_WHILE,
): Promise<HTMLElement> {
	const text = await serverWords(error);
	return notify(text, { level: "danger", timeout, about: error });
}
