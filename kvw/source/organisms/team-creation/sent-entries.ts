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
	/** Nobody knows whether one that is "lost" was entered. */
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
		({ state, tab, ...entry }) =>
			entry.tournament === id &&
			entry.user === user &&
			(state !== "entered" || tab === thisTab()),
	);
	return own.find((entry) => entry.players === players) ?? own.find(isOpen);
}

/** The next entry is another one. */
export const forgetEntry = (id: string): void =>
	sent.remove(({ uuid }) => uuid === id);

/** Sends an entry, and remembers it unless it is refused. */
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
	const note = (state: SentEntry["state"]) =>
		sent.put({ ...entry, state }, (one) => one.uuid === uuid);
	awaited.add(uuid);
	note("on its way");
	try {
		const answer = await send();
		note("entered");
		return answer;
	} catch (error) {
		if (mayBePaid(error)) note("lost");
		else forgetEntry(uuid);
		throw error;
	} finally {
		awaited.delete(uuid);
	}
}
