import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { BetSlip as Slip } from "../../../kvw/source/models/bet-slip";
import { RealMatch } from "../../../kvw/source/models/real-match";
import { Season } from "../../../kvw/source/models/season";
import type { BetSlip } from "../../../kvw/source/organisms/bet-slip/bet-slip";
import "../../../kvw/source/organisms/live-results/live-results";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { ensureUser } from "../../services/login.service";
import template from "./template";

type Choice = Pick<LiveResultsPage, "season" | "round" | "match" | "sport">;

/** Live results, with the sport, league, round and match kept in the address. */
@Page("/live-results/:sport/:season/:round/:match")
@Template(template)
@Translation("live_results")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
export class LiveResultsPage extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;

	override attached() {
		window.scrollTo(0, 0);
	}

	follow({ match, round, season, sport }: Choice) {
		Object.assign(this, { match, round, season, sport });
	}

	/** A guest has pressed to place a bet: once signed in, he needn't press again. */
	async logInAndPlace({ component, slip }: { component: BetSlip; slip: Slip }) {
		if (await ensureUser(this.t("login_to_place_bet")))
			component.showConfirm(slip);
	}
}

export default factory(LiveResultsPage);
