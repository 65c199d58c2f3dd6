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
import emitter from "../../services/emitter";
import liveResultsListener from "../../services/live/live-results-listener";
import { SmallTask } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
import { loadOffer } from "../../services/tournaments/match-books";
import { loadMatchPart } from "../../services/tournaments/match-parts";
import "../../atoms/icons/icons";
import "../../molecules/lineups/lineups";
import "../../molecules/live-events/live-events";
import "../../molecules/scoreboard/scoreboard";
import template from "./template";

/**
 * A match between two sides: when it is played, how it stands and what has happened, or who is
 * expected to play as long as it has not begun.
 *
 * @attr {RealMatch} match
 * @attr {Season} season the match's: the panel follows it
 * @attr {BetSlip} slip
 * @fires slipChanged {slip} whenever the slip is another one; without it when it has been cleared
 */
@Component("kv")
@Template(template)
@Translation("results")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("slip", BetSlip)
@mixin(liveResultsListener)
export class Results extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare slip: BetSlip | undefined;
	declare fires: { slipChanged: { slip: BetSlip | undefined } };

	readonly offer = new SmallTask(this, loadOffer);
	/** Whether the time line shows all that has happened. */
	expanded = false;

	override attached() {
		loadMatchPart(this);
		this.listen(emitter, "books:again", () => this.#loadOffer());
		this.#followClock();
	}

	matchChange() {
		this.offer.clear();
		this.load();
	}

	slipChange() {
		this.emit("slipChanged", { slip: this.slip });
	}

	async load() {
		const { match } = this;
		if (!match) return;
		this.#loadOffer();
		await this.update(match.load().then(() => ({})));
		this.render();
	}

	#loadOffer() {
		if (this.match) this.offer.run(this.match);
	}

	/** Draws the panel every second while the match is live, and once after. */
	#followClock() {
		let wasLive = false;
		const clock = setInterval(() => {
			const isLive = Boolean(this.match?.isLive);
			if (isLive || wasLive) this.render();
			wasLive = isLive;
		}, 1000);
		this.whileAttached(() => clearInterval(clock));
	}

	toggle() {
		this.expanded = !this.expanded;
		this.render();
	}
}

export default factory(Results);

declare global {
	interface HTMLElementTagNameMap {
		"kv-results": Results;
	}
}
