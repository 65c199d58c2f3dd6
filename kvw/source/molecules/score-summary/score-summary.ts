import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { Gameweek } from "../../models/gameweek";
import { Tournament } from "../../models/tournament";
import fantasyListener from "../../services/live/fantasy-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * The points and ranks of an entry, in the round and in all, kept live.
 *
 * @attr {Gameweek} gameweek the entry's round; without one there is nothing to see
 * @attr {Tournament} tournament
 * @slot refresh between the two scores
 */
@Component("kv")
@Template(template)
@Translation("score_summary")
@Attribute("gameweek", Gameweek)
@Attribute("tournament", Tournament)
@mixin(fantasyListener)
export class ScoreSummary extends ComponentElement {
	declare gameweek: Gameweek | undefined;
	declare tournament: Tournament | undefined;
	declare t: Translate;
}

export default factory(ScoreSummary);

declare global {
	interface HTMLElementTagNameMap {
		"kv-score-summary": ScoreSummary;
	}
}
