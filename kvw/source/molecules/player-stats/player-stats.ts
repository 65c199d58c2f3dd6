import {
	Attribute,
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import liveResultsListener from "../../services/live/live-results-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * What a player did in a match, and what it was worth in fantasy points. It moves while the match is
 * played.
 *
 * Custom properties: `--player-stats-head` (`none` hides it), `--player-stats-line` between the rows,
 * `--player-stats-align` of what happened, and `--player-stats-event-width` of its name.
 *
 * @attr {RealPlayerMatchStat} stats
 * @attr {Number} bonus what a captain earns on top, as a share of his points
 * @attr {Season} season the match's; it is followed live
 * @attr {Tournament} tournament its seasons are followed live
 * @attr {String} context where the list stands; it is the same everywhere
 * @attr {Boolean} show-match-status has no effect
 */
@Component("kv")
@Template(template)
@Translation("live_events")
@Attribute("stats", RealPlayerMatchStat)
@Attribute("bonus", Number)
@Attribute("season", Season)
@Attribute("tournament", Tournament)
@Attributes("context")
@Attribute("show-match-status", Boolean)
@mixin(liveResultsListener)
export class PlayerStats extends ComponentElement {
	declare t: Translate;
	declare stats: RealPlayerMatchStat | undefined;
	declare bonus: number | undefined;
	declare season: Season | undefined;
	declare tournament: Tournament | undefined;
	declare context: string | undefined;
	declare showMatchStatus: boolean;
}

export default factory(PlayerStats);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-stats": PlayerStats;
	}
}
