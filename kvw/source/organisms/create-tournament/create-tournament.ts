import { Attribute, Component, factory, Template } from "../../lib/component";
import { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import { Translation } from "../../services/texts/translation";
import type { CustomGameweek } from "./form";
import { Prizes } from "./prizes/prizes";
import template from "./template";

/**
 * The form that makes tournaments of every kind. What costs and wins money is in `prizes`, the figures
 * of the rules are in `settings`.
 *
 * @attr {Season} season whose matches to come are offered
 * @attr {String} price-context "gameweek", "season" or "dummy"
 * @attr {Boolean} prevent-submit nobody is signed in: a press fires `attempt:submit`
 * @attr {String} financial the currency; without one there is no money to share out
 * @attr {Boolean} preview-payouts
 * @attr {Boolean} head-to-head
 * @attr {Number} min-buy-in
 * @attr {Number} max-buy-in
 * @attr {Boolean} predictions
 * @attr {Boolean} guess-score
 * @attr {Boolean} pickem
 * @attr {String} sport
 * @attr {String} type "dreamteam", else it is a fantasy tournament
 * @fires saved:tournament {tournament, token} the bus has it, too; private ones have a token
 * @fires tournament:submiterror {err, total, financial}
 * @fires attempt:submit {component} call its `submit` once somebody has signed in
 */
@Component("kv")
@Template(template)
@Translation("create_tournament")
@Attribute("season", Season)
@Attribute("price-context", String)
@Attribute("prevent-submit", Boolean)
@Attribute("financial", String)
@Attribute("preview-payouts", Boolean)
@Attribute("head-to-head", Boolean)
@Attribute("min-buy-in", Number)
@Attribute("max-buy-in", Number)
@Attribute("predictions", Boolean)
@Attribute("guess-score", Boolean)
@Attribute("pickem", Boolean)
@Attribute("sport", String)
@Attribute("type", String)
export class CreateTournament extends Prizes {
	declare fires: {
		"saved:tournament": { tournament: Tournament; token?: string | undefined };
		"tournament:submiterror": {
			err: unknown;
			total: number;
			financial: string | undefined;
		};
		"attempt:submit": { component: CreateTournament };
	};

	get selectedGameweeks(): readonly CustomGameweek[] {
		return [];
	}

	get canSubmit(): boolean {
		return false;
	}

	submit() {}
}

export default factory(CreateTournament);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-tournament": CreateTournament;
	}
}
