import { withModule } from "../atoms/module-loader/module-loader";
import { e } from "../lib/e";
import { type Dialog, modal } from "./overlays/modal";

/** What the profile is about: records or their ids. */
export interface ProfileOptions {
	player?: unknown;
	playerName?: unknown;
	season?: unknown;
	tournament?: unknown;
	round?: unknown;
	sport?: unknown;
}

const load = () => import("../organisms/player-profile/player-profile");

/**
 * Opens a real player's profile, whose module comes with the first one. The options may come from an
 * address: nothing else is taken.
 */
export default function playerProfileModal({
	player,
	playerName,
	season,
	tournament,
	round,
	sport,
}: ProfileOptions): Dialog {
	const given = Object.entries({
		player,
		playerName,
		season,
		tournament,
		round,
		sport,
	}).filter(([, value]) => value !== undefined && value !== null);
	const profile = e("kv-player-profile", Object.fromEntries(given));
	return modal(withModule(profile, load));
}
