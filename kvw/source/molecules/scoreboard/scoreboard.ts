import { Attribute, Component, factory, Template } from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { RealMatch } from "../../models/real-match";
import liveResultsListener from "../../services/live/live-results-listener";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import { MatchEvents } from "../live-events/match-events";
import template from "./template";

/**
 * The score sheet of a curling match: what each team has won in each end, and its total. Up to 800 px
 * the ends stand one below the other. The host follows the season.
 *
 * @attr {RealMatch} match
 * @fires matchChanged when the match has been loaded, or could not be
 */
@Component("kv")
@Template(template)
@Translation("scoreboard")
@Attribute("match", RealMatch)
@mixin(liveResultsListener)
export class Scoreboard extends MatchEvents {
	declare t: Translate;
	declare match: RealMatch | undefined;

	get isDevice(): boolean {
		return screen.isDevice;
	}
}

export default factory(Scoreboard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-scoreboard": Scoreboard;
	}
}
