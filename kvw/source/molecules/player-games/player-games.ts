import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../player-match/player-match";
import template from "./template";

/**
 * The matches that a real player has played in a season, or those to come.
 *
 * Custom properties: `--player-matches-content-max-height`, and for phones
 * `--player-matches-content-mobile-max-height`.
 *
 * @attr {RealPlayer} player
 * @attr {Season} season
 * @attr {String} type "history" or "fixtures"
 * @attr {Number} limit shows no more than so many
 * @attr {Tournament} tournament tells whose matches are meant where there is no season
 */
@Component("kv")
@Template(template)
@Translation("player_profile")
@Attribute("player", RealPlayer)
@Attribute("season", Season)
@Attribute("type", String)
@Attribute("limit", Number)
@Attribute("tournament", Tournament)
export class PlayerGames extends ComponentElement {
	declare t: Translate;
	declare player: RealPlayer | undefined;
	declare season: Season | undefined;
	declare type: string | undefined;
	declare limit: number | undefined;
	declare tournament: Tournament | undefined;

	realMatches: readonly RealMatch[] = [];
	realPlayerMatchStats: readonly RealPlayerMatchStat[] = [];
	realTeamMembership?: RealTeamMembership | undefined;

	override attached() {
		this.#load();
	}

	override changed() {
		this.#load();
	}

	playerChange() {
		this.realMatches = [];
	}

	#load() {
		const { player, season, tournament } = this;
		if (!player) return;
		// The profile asks in the same words, so that one request serves both.
		const scope = season
			? { season_id: season.id }
			: tournament && { tournament_id: tournament.id };
		this.update(player.load(scope));
	}
}

export default factory(PlayerGames);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-games": PlayerGames;
	}
}
