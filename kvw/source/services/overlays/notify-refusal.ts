import { serverWords } from "../network/server-words";
import { A_WHILE, notify } from "./notify";

/** Tells operators why something failed, in the server's own words. */
export async function notifyRefusal(
	error: unknown,
	timeout = A_WHILE,
): Promise<HTMLElement> {
	return notify(await serverWords(error), { level: "danger", timeout });
}
