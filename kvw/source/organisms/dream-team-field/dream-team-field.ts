import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Gameweek } from "../../models/gameweek";
import { MatchCollection } from "../../models/match-collection";
import type { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import modal from "../../services/overlays/modal";
import { notifyFailure } from "../../services/overlays/notify";
import playerProfileModal from "../../services/player-profile-modal";
import { Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../molecules/field/field";
import playerMatches from "../../molecules/player-matches/player-matches";
import template from "./template";
import { DreamTeamView } from "./view";

/**
 * The best team of a round on its sport's field, each player with his points and price there. Above it
 * stand the sums of both.
 *
 * @attr {MatchCollection} matchCollection
 * @attr {String} gameType whose formation the team has
 * @attr {Boolean} no-header leaves out the sums
 */
@Component("kv")
@Template(template)
@Translation("gameweek_dream_teams")
@Attribute("matchCollection", MatchCollection)
@Attribute("gameType", String)
@Attribute("no-header", Boolean)
export class DreamTeamField extends DreamTeamView {
	declare noHeader: boolean;

	override changed(changes: Changes) {
		if (changes.has("matchCollection") || changes.has("gameType")) this.build();
	}

	showPlayer({
		realPlayer,
		season,
	}: {
		realPlayer?: RealPlayer;
		season?: Season;
	}) {
		playerProfileModal({
			player: realPlayer?.id,
			playerName: realPlayer?.name,
			season: season?.id,
		});
	}

	/** Tells what earned somebody his place. Whoever builds a team has not loaded the round's statistics. */
	async showMatches({
		player,
		gameweek,
		bonus,
	}: {
		player?: FantasyPlayer;
		gameweek?: Gameweek;
		bonus?: number;
	}): Promise<void> {
		const matches = gameweek?.matches[player?.realTeamId ?? 0] ?? [];
		const load = Promise.all(matches.map((match) => match.load()));
		try {
			if (!(await this.latest("matches", load))) return;
			modal(playerMatches({ player, gameweek, bonus, context: "dashboard" }), {
				class: "small",
				header: this.t("player_match_info"),
			});
		} catch (error) {
			notifyFailure(error);
		}
	}
}

export default factory(DreamTeamField);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dream-team-field": DreamTeamField;
	}
}
