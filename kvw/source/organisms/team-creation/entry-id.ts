import type { Tournament } from "../../models/tournament";
import { signedIn } from "../../services/login-token";
import { isUnanswered } from "../../services/request";
import { tabStore } from "../../services/storage";
import uuid from "../../services/uuid";

const keyOf = ({ id }: Tournament) => `entry:${signedIn()?.id}:${id}`;

/**
 * The `uuid` of a new entry, by which the server knows one that is sent again. Whoever loads the page
 * afresh while an entry is on its way can't know what has become of it: the next one has the same
 * `uuid`, and isn't paid a second time.
 */
export const entryId = (tournament: Tournament): string =>
	tabStore.getItem(keyOf(tournament)) ?? uuid();

/** Whether an entry was sent, and no answer has come. */
export const isUnderWay = (tournament: Tournament): boolean =>
	tabStore.getItem(keyOf(tournament)) !== null;

/** Sends an entry, and remembers its `uuid` until there is an answer. */
export async function sendEntry<T>(
	tournament: Tournament,
	id: string,
	send: () => Promise<T>,
): Promise<T> {
	const key = keyOf(tournament);
	tabStore.setItem(key, id);
	try {
		const answer = await send();
		tabStore.removeItem(key);
		return answer;
	} catch (error) {
		if (!isUnanswered(error)) tabStore.removeItem(key);
		throw error;
	}
}
