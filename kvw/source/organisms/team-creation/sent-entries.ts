import { mayBePaid } from "../../lib/model";
import type { Tournament } from "../../models/tournament";
import { signedIn } from "../../services/login-token";
import { RecentList } from "../../services/recent-list";
import { tabStore } from "../../services/storage";
import uuid from "../../services/uuid";

/** A new entry that was sent, until its user knows what has become of it: the next one is another. */
export interface SentEntry {
	/** By this the server knows an entry that is sent again. */
	uuid: string;
	user: number | undefined;
	tournament: number;
	/** The line-up as a text. */
	players: string;
	/** The tab that has sent it. */
	tab: string;
	/** Of one that is "lost" nobody knows whether it was entered. "entered" has yet to be told. */
	state: "on its way" | "lost" | "entered";
}

const sent = new RecentList<SentEntry>("entries");

/** Those whose answers this page awaits. */
const awaited = new Set<string>();

const TAB = "tab";

function thisTab(): string {
	const tab = tabStore.getItem(TAB) ?? uuid();
	tabStore.setItem(TAB, tab);
	return tab;
}

/** Its answer was lost, or belonged to a page that has been loaded afresh since. */
const isOpen = ({ state, tab, uuid }: SentEntry) =>
	state === "lost" || (tab === thisTab() && !awaited.has(uuid));

/**
 * The entry that a press on the button repeats, if it does. The same players are never paid twice as
 * long as their entry is on its way or may have been made. Other players are another entry, unless the
 * user may have changed them because nothing was heard of the first ones.
 */
export function repeatedEntry(
	{ id }: Tournament,
	players: string,
): SentEntry | undefined {
	const user = signedIn()?.id;
	const own = sent.items.filter(
		(entry) => entry.tournament === id && entry.user === user,
	);
	return own.find((entry) => entry.players === players) ?? own.find(isOpen);
}

/** The user knows that it is entered, or isn't. */
export const forgetEntry = (id: string): void =>
	sent.remove(({ uuid }) => uuid === id);

/** Sends an entry, and remembers it unless it is refused. Whoever tells of the answer forgets it. */
export async function sendEntry<T>(
	tournament: Tournament,
	{ players, uuid }: Pick<SentEntry, "players" | "uuid">,
	send: () => Promise<T>,
): Promise<T> {
	const entry = {
		uuid,
		user: signedIn()?.id,
		tournament: tournament.id,
		players,
		tab: thisTab(),
	};
	const isIt = (one: SentEntry) => one.uuid === uuid;
	const before = sent.items.find(isIt);
	const mark = (state: SentEntry["state"]) =>
		sent.put({ ...entry, state }, isIt);
	awaited.add(uuid);
	mark("on its way");
	try {
		const answer = await send();
		mark("entered");
		return answer;
	} catch (error) {
		if (mayBePaid(error)) mark("lost");
		// It stays entered if its user may not repeat it just now, as after the end of a session.
		else if (before?.state === "entered") mark("entered");
		else forgetEntry(uuid);
		throw error;
	} finally {
		awaited.delete(uuid);
	}
}
