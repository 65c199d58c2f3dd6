import { mayBePaid } from "../../lib/model";
import type { Tournament } from "../../models/tournament";
import { signedIn } from "../../services/login-token";
import { RecentList } from "../../services/recent-list";
import { tabStore } from "../../services/storage";
import uuid from "../../services/uuid";

/** A new entry that was sent, until its user has been led on from it. */
export interface SentEntry {
	/** By this the server knows an entry that is sent again. */
	uuid: string;
	user: number | undefined;
	tournament: number;
	/** The line-up as a text. */
	players: string;
	/** The tab that has sent it. */
	tab: string;
	/** Of one that is "lost" nobody knows whether it was entered. "left" was, behind its user's back. */
	state: "on its way" | "lost" | "entered" | "left";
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
	state === "lost" ||
	(state !== "left" && tab === thisTab() && !awaited.has(uuid));

/** Other tabs have nothing to do with an entry that was answered. */
const concerns = ({ state, tab }: SentEntry) =>
	state === "on its way" || state === "lost" || tab === thisTab();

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
		(entry) =>
			entry.tournament === id && entry.user === user && concerns(entry),
	);
	return own.find((entry) => entry.players === players) ?? own.find(isOpen);
}

const mark = (id: string, state: SentEntry["state"]): void => {
	const isIt = ({ uuid }: SentEntry) => uuid === id;
	const entry = sent.items.find(isIt);
	if (entry) sent.put({ ...entry, state }, isIt);
};

/** The user has been led on: the next entry is another one. */
export const forgetEntry = (id: string): void =>
	sent.remove(({ uuid }) => uuid === id);

/** The user was elsewhere when it was entered, and may come back and press again. */
export const leaveEntry = (id: string): void => mark(id, "left");

/** Sends an entry, and remembers it unless it is refused. */
export async function sendEntry<T>(
	tournament: Tournament,
	{ players, uuid }: Pick<SentEntry, "players" | "uuid">,
	send: () => Promise<T>,
): Promise<T> {
	const entry: SentEntry = {
		uuid,
		user: signedIn()?.id,
		tournament: tournament.id,
		players,
		tab: thisTab(),
		state: "on its way",
	};
	const isIt = (one: SentEntry) => one.uuid === uuid;
	const before = sent.items.find(isIt);
	awaited.add(uuid);
	sent.put(entry, isIt);
	try {
		const answer = await send();
		mark(uuid, "entered");
		return answer;
	} catch (error) {
		if (mayBePaid(error)) mark(uuid, "lost");
		// It stays entered if its user may not repeat it just now, as after the end of a session.
		else if (before && /entered|left/.test(before.state))
			mark(uuid, before.state);
		else forgetEntry(uuid);
		throw error;
	} finally {
		awaited.delete(uuid);
	}
}
