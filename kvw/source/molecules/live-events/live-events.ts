import { Attribute, Component, factory, Template } from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import { Season } from "../../models/season";
import liveResultsListener from "../../services/live/live-results-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import { MatchEvents } from "./match-events";
import template from "./template";

/**
 * What has happened in a match, the newest first, and what happens while somebody looks: a time line
 * between two sides, or the places and shirts of a race.
 *
 * Custom properties, of races: `--live-events-event-wrapper-height` of a row,
 * `--live-events-minute-min-width` and, up to 736 px, `--live-events-minute-min-width-mobile` of the
 * box in its middle.
 *
 * @attr {RealMatch} match
 * @attr {Number} slice the most rows; all without it
 * @attr {Season} season follows the season's matches; not needed where the host does
 * @fires matchChanged when the match has been loaded, or could not be
 * @fires show:real-player {realPlayer, season} when a player's name is pressed
 */
@Component("kv")
@Template(template)
@Translation("live_events")
@Attribute("match", RealMatch)
@Attribute("slice", Number)
@Attribute("season", Season)
@mixin(liveResultsListener)
export class LiveEvents extends MatchEvents {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare slice: number | undefined;
	declare season: Season | undefined;
	declare fires: MatchEvents["fires"] & {
		"show:real-player": { realPlayer: RealPlayer; season: Season | undefined };
	};

	showPlayer(realPlayer: RealPlayer) {
		this.emit("show:real-player", { realPlayer, season: this.match?.season });
	}
}

export default factory(LiveEvents);

declare global {
	interface HTMLElementTagNameMap {
		"kv-live-events": LiveEvents;
	}
}
