import crossTab from "../../kvw/source/services/cross-tab";
import { tabStore } from "../../kvw/source/services/storage";
import type { Outcome } from "./social.service";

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

// Anybody can lead a visitor to an address that carries a token of theirs. So a tab takes one only
// if it has itself sent the visitor to a network, before a reload perhaps.
crossTab("social:callback", async (outcome: Outcome) => {
	const openedAt = Number(tabStore.getItem(OPENED));
	tabStore.removeItem(OPENED);
	if (Date.now() - openedAt > PATIENCE) return;
	const { finish } = await import("./social.service");
	await finish(outcome);
});
