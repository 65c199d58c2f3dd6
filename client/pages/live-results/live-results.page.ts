import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { RealMatch } from "../../../kvw/source/models/real-match";
import { Season } from "../../../kvw/source/models/season";
import "../../../kvw/source/organisms/live-results/live-results";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { stayAsGuest } from "../../services/auth.service";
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
		this.whileAttached(stayAsGuest(() => this.render()));
	}

	/**
	 * Back may come before the page has drawn what the screen chose last. The next drawing then finds nothing
	 * new to say, and the choice would stay.
	 */
	override changed() {
		const screen = this.shadowRoot?.querySelector("kv-live-results");
		const { match, round, season, sport = "cricket" } = this;
		if (screen) Object.assign(screen, { match, round, season, sport });
	}

	follow({ match, round, season, sport }: Choice) {
		Object.assign(this, { match, round, season, sport });
	}
}

export default factory(LiveResultsPage);
