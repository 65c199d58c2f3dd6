import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * One stage of a cycling race: from where to where it goes, when, and how hard it is. It loads
 * nothing: the round's matches are there with the tournament.
 *
 * Custom properties: `--stage-info-icon-left` and `--stage-info-icon-right` move the pins away from
 * the ends, `--stage-info-distance-color`, `--stage-info-dates-margin-bottom`, and
 * `--stage-info-details-color` of what tells how hard the stage is.
 *
 * @attr {RealMatch} match the stage's own match
 * @attr {Number} round the stage's, whose climbs and sprints count
 * @attr {Boolean} primary another start pin, and the distance in the colour of links
 * @attr {Boolean} alt-path the slot "section" brings the way between the pins
 * @slot section the way between the pins
 * @slot end-pin
 * @slot locations instead of places, distance and times
 */
@Component("kv")
@Template(template)
@Translation("stage_info")
@Attribute("match", RealMatch)
@Attribute("round", Number)
@Attribute("primary", Boolean)
@Attribute("alt-path", Boolean)
export class StageInfo extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare round: number | undefined;
	declare primary: boolean;
	declare altPath: boolean;
}

export default factory(StageInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-stage-info": StageInfo;
	}
}
