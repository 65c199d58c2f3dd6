import { tabStore } from "../../kvw/source/services/page/storage";

/** When this tab has sent its visitor to a network, and from which page. */
const OPENED = "social:opened";

/** A sign-in at a social network ends no later than this. */
const PATIENCE = 15 * 60_000;

/**
 * Lets a social network sign the visitor in, in a window of its own or, where the browser opens none,
 * in this one; "/auth/go" ends it.
 */
export function social({ network }: { network: string }): void {
	if (network !== "facebook" && network !== "google") return;
	const { href, origin } = location;
	const site = origin.includes("ravell") ? `${origin}/games` : origin;
	const address = `${site}/social/${network}?success=${site}/auth/go`;
	// A new window begins with a copy of what the tab keeps, and has asked for nothing itself.
	tabStore.removeItem(OPENED);
	const opened = window.open(address);
	tabStore.setItem(OPENED, `${Date.now()} ${href}`);
	if (!opened) location.assign(address);
}

/**
 * The page from which this tab has itself sent the visitor to a network, before a reload perhaps.
 * Gives it only once.
 */
export function startedAt(): string | undefined {
	const [time, page] = (tabStore.getItem(OPENED) ?? "").split(" ");
	tabStore.removeItem(OPENED);
	return Date.now() - Number(time) < PATIENCE ? page : undefined;
}
