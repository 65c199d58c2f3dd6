import { e } from "../lib/e";
import { type Dialog, modal } from "./modal";

/** What the profile is about: records or their ids. */
export interface ProfileOptions {
	player?: unknown;
	playerName?: unknown;
	season?: unknown;
	tournament?: unknown;
	round?: unknown;
	sport?: unknown;
}

/** Opens a real player's profile. The options may come from an address: nothing else is taken. */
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
	return modal(e("kv-player-profile", Object.fromEntries(given)));
}
