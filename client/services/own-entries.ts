import type { ComponentElement } from "../../kvw/source/lib/component";
import { onRecordsChanged } from "../../kvw/source/lib/model";
import type { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { signedIn } from "../../kvw/source/services/network/login-token";
import { tabStore } from "../../kvw/source/services/page/storage";

/** The entries that people have followed in this tab as their own. */
const OWN = "entries:own";

const noted = (): string[] => JSON.parse(tabStore.getItem(OWN) ?? "[]");

interface EntryPage extends ComponentElement {
	team: FantasyTeam | undefined;
}

/** Notes the entry that a page shows, as long as the page is there, if it is the user's own. */
export function noteOwn(page: EntryPage): void {
	let latest: FantasyTeam | undefined;
	const note = () => {
		const { team } = page;
		if (!team || team === latest) return;
		const user = signedIn();
		if (!user || String(team.user?.uid) !== String(user.id)) return;
		latest = team;
		const own = new Set(noted()).add(String(team.id));
		tabStore.setItem(OWN, JSON.stringify([...own]));
	};
	note();
	page.whileAttached(onRecordsChanged(note));
}

/**
 * Whether an entry isn't open to guests, as others are: once its owner has signed out, Back would show it to
 * whoever comes after him.
 */
export const isOwn = (entry: string | undefined): boolean =>
	entry !== undefined && noted().includes(entry);
