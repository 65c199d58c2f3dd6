import { mayBePaid } from "../../lib/model";
import type { Tournament } from "../../models/tournament";
import { signedIn } from "../../services/login-token";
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

/** Whether an entry was sent that the user hasn't been led on from. */
export const isUnderWay = (tournament: Tournament): boolean =>
	tabStore.getItem(keyOf(tournament)) !== null;

/** The next entry is another one. */
export const forgetEntry = (tournament: Tournament): void =>
	tabStore.removeItem(keyOf(tournament));

/**
 * Sends an entry, and remembers its `uuid` unless it is refused. It is forgotten when the user has been
 * led on: whoever loads the page afresh before that, with the line-up still there, doesn't pay again.
 */
export async function sendEntry<T>(
	tournament: Tournament,
	id: string,
	send: () => Promise<T>,
): Promise<T> {
	tabStore.setItem(keyOf(tournament), id);
	try {
		return await send();
	} catch (error) {
		if (!mayBePaid(error)) forgetEntry(tournament);
		throw error;
	}
}
