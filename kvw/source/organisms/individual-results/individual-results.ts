import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { BetSlip } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import liveResultsListener from "../../services/live/live-results-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import { loadMatchPart } from "../../services/tournaments/match-parts";
import "../../atoms/icons/icons";
import "../../molecules/lineups/lineups";
import "../player-stats-table/player-stats-table";
import template from "./template";

/**
 * A stage, a race or a golf round: when it is held, who is expected to take part as long as it has not
 * begun, and then what everybody did.
 *
 * @attr {RealMatch} match
 * @attr {Season} season the match's: it is followed live
 * @attr {BetSlip} slip shared with the host
 */
@Component("kv")
@Template(template)
@Translation("results")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("slip", BetSlip)
@mixin(liveResultsListener)
export class IndividualResults extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare slip: BetSlip | undefined;

	override attached() {
		loadMatchPart(this);
	}

	matchChange() {
		this.load();
	}

	load() {
		// The records have all that shows.
		if (this.match) this.update(this.match.load().then(() => ({})));
	}
}

export default factory(IndividualResults);

declare global {
	interface HTMLElementTagNameMap {
		"kv-individual-results": IndividualResults;
	}
}
