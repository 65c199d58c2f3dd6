import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * What a real player has done in a season, one figure to a tile.
 *
 * Custom property: `--player-stat-tiles-font-size-mobile` for the figures on phones.
 *
 * @attr {RealPlayer} player
 * @attr {Season} season its sport chooses the tiles
 * @attr {Boolean} liveonly asks for the player without naming the season
 */
@Component("kv")
@Template(template)
@Translation("player_stat_tiles")
@Attribute("player", RealPlayer)
@Attribute("season", Season)
@Attribute("liveonly", Boolean)
export class PlayerStatTiles extends ComponentElement {
	declare t: Translate;
	declare player: RealPlayer | undefined;
	declare season: Season | undefined;
	declare liveonly: boolean;

	realPlayerMatchStats?: readonly RealPlayerMatchStat[] | undefined;
	realTeamMembership?: RealTeamMembership | undefined;

	override attached() {
		this.#load();
	}

	override changed() {
		this.realPlayerMatchStats = undefined;
		this.realTeamMembership = undefined;
		this.#load();
	}

	#load() {
		const { liveonly, player, season } = this;
		if (!player) return;
		// The profile asks in the same words, so that one request serves both.
		const scope = season && !liveonly ? { season_id: season.id } : undefined;
		this.update(player.load(scope));
	}

	/** The season's sum: the one record of the answer that the server sends without an id. */
	get totals(): RealPlayerMatchStat | undefined {
		return this.realPlayerMatchStats?.find(({ id }) => id < 0);
	}
}

export default factory(PlayerStatTiles);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-stat-tiles": PlayerStatTiles;
	}
}
