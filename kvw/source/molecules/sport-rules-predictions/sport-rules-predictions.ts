import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/tabs/tabs";
import type { ListName } from "./lists";
import template from "./template";

/**
 * What right forecasts are worth in a tournament: the group stage, the play-offs and the bonus
 * questions, one below the other. Whoever places it has loaded the tournament.
 *
 * @attr {Tournament} tournament
 * @attr {Boolean} showTabs one at a time
 */
@Component("kv")
@Template(template)
@Translation("sport_rules_predictions")
@Attribute("tournament", Tournament)
@Attribute("showTabs", Boolean)
export class SportRulesPredictions extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare showTabs: boolean;
	declare t: Translate;

	activeTab: ListName = "groupstage";

	override attached() {
		this.selectTab("groupstage");
	}

	selectTab(tab: ListName) {
		this.activeTab = tab;
		this.render();
	}
}

export default factory(SportRulesPredictions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules-predictions": SportRulesPredictions;
	}
}
