/*
 * Opens the dashboard's pop-up dialogs: scoring rules, a player's matches and a player's profile.
 * The first two go through open, which creates the custom element, pairs it with the loader of its
 * module and passes the result to modal. The profile has a service of its own that is given just
 * ids and a name. Nothing is kept here between calls.
 */
import { withModule } from "../../atoms/module-loader/module-loader";
import { e } from "../../lib/e";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Gameweek } from "../../models/gameweek";
import type { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import { type DialogOptions, modal } from "../../services/overlays/modal";
import playerProfileModal from "../../services/player-profile-modal";
import type { Translate } from "../../services/texts/translation";

// Most visits open none of them, so their modules come with the first one.
const modules = {
	"kv-player-matches": () =>
		import("../../molecules/player-matches/player-matches"),
	"kv-sport-rules": () => import("../../molecules/sport-rules/sport-rules"),
	"kv-sport-rules-horses": () =>
		import("../../molecules/sport-rules-horses/sport-rules-horses"),
};

/**
 * The tag must be a key of modules, so an element without a loader there doesn't compile.
 */
function open(
	tag: keyof typeof modules,
	properties: Record<string, unknown>,
	options: DialogOptions = {},
): void {
	// The import function itself is passed on, not its result.
	modal(withModule(e(tag, properties), modules[tag]), options);
}

/** How points are earned in a tournament. */
export function showRules(t: Translate, { gameType, sport }: Tournament) {
	// Every game type but horses shares one rules element, which tells them apart by sport.
	if (gameType !== "horses") {
		open("kv-sport-rules", { sport });
		return;
	}
	const header = t("scoring_rules_horses");
	open(
		"kv-sport-rules-horses",
		{},
		{ class: "small", header, keepOpen: false },
	);
}

/** What a player did in the round, as his card asks for it. */
export function showMatches(
	t: Translate,
	of: { player?: FantasyPlayer; gameweek?: Gameweek; bonus?: number },
) {
	const { bonus, gameweek, player } = of;
	open(
		"kv-player-matches",
		{ bonus, gameweek, player, context: "dashboard" },
		{ class: "small", header: t("player_match_info") },
	);
}

export function showPlayer(of: { realPlayer?: RealPlayer; season?: Season }) {
	const { realPlayer, season } = of;
	playerProfileModal({
		player: realPlayer?.id,
		playerName: realPlayer?.name,
		season: season?.id,
	});
}
