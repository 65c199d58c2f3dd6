import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { BetSlip, Book } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import liveResultsListener from "../../services/live/live-results-listener";
import { type Translate, Translation } from "../../services/texts/translation";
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

	/** The match's; absent until they are loaded. */
	books?: Book[] | undefined;
	/** Whether the time line shows all that has happened. */
	expanded = false;

	override attached() {
		loadMatchPart(this);
		this.#followClock();
	}

	matchChange() {
		this.books = undefined;
		this.load();
	}

	slipChange() {
		this.emit("slipChanged", { slip: this.slip });
	}

	async load() {
		const { match } = this;
		if (!match) return;
		const books = Book.load({ real_match_id: match.id, is_exchange: false });
		await this.update(
			Promise.all([match.load(), books]).then(([, answer]) => ({
				books: answer.books,
			})),
		);
		// What the match brought shows also without its books.
		this.render();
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
