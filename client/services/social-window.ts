import { tabStore } from "../../kvw/source/services/storage";

/** When this tab has opened a network's window. */
const OPENED = "social:opened";

/** A sign-in at a social network ends no later than this. */
const PATIENCE = 15 * 60_000;

/** Opens the window in which a social network signs the visitor in; "/auth/go" ends it. */
export function social({ network }: { network: string }): void {
	if (network !== "facebook" && network !== "google") return;
	const { origin } = location;
	const site = origin.includes("ravell") ? `${origin}/games` : origin;
	window.open(`${site}/social/${network}?success=${site}/auth/go`);
	// Only now: a new window begins with a copy of what the tab keeps.
	tabStore.setItem(OPENED, String(Date.now()));
}

/** Whether this tab has itself sent the visitor to a network, before a reload perhaps. True only once. */
export function endsHere(): boolean {
	const openedAt = Number(tabStore.getItem(OPENED));
	tabStore.removeItem(OPENED);
	return Date.now() - openedAt < PATIENCE;
}
