import {
	Attribute,
	Attributes,
	Component,
	factory,
	Template,
} from "../../lib/component";
import { Looks } from "../../look/looks";
import { FantasyTeam } from "../../models/fantasy-team";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import Shortcut from "../../services/overlays/shortcut";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

/** Until the page around a new strip or a new choice has come to rest. */
const PAUSE = 250;

/**
 * A strip of rounds, one of which is chosen. The host owns the choice: it hears of each one of the
 * user and sets `gameweek`.
 *
 * Looks: `gameweek-size` "md" (smaller) or "xs" (a low strip), `sectionize` (lines between the
 * rounds), `omit-label`.
 *
 * @attr {Number} gameweek the chosen round
 * @attr {Array} gameweeks the rounds in their order
 * @attr {Number} current-gameweek the round in play
 * @attr {FantasyTeam} team shows where its wildcards were used, and with `tournament` where they can be
 * @attr {Tournament} tournament
 * @attr {Season} season
 * @attr {Boolean} custom-matches labels each round with the day of its first match in the season
 * @attr {Boolean} gw-as-date the rounds are days of the year
 * @fires gameweekChanged the user chose a round (`gameweek`), also the one chosen already
 * @fires change:gameweek the same
 * @slot left before the rounds
 * @slot right after them
 */
@Component("kv")
@Template(template)
@Translation("gameweeks")
@Shortcut("l", "Go to next gameweek", "next")
@Shortcut("h", "Go to previous gameweek", "previous")
@Attribute("gameweek", Number)
@Attribute("gameweeks", Array)
@Attribute("current-gameweek", Number)
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("season", Season)
@Attribute("custom-matches", Boolean)
@Attribute("gw-as-date", Boolean)
@Attributes("gameweek-size")
export class Gameweeks extends Looks(["sectionize", "omit-label"]) {
	declare gameweek: number | undefined;
	declare gameweeks: readonly number[] | undefined;
	declare currentGameweek: number | undefined;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare season: Season | undefined;
	declare customMatches: boolean;
	declare gwAsDate: boolean;
	declare gameweekSize: string | undefined;
	declare t: Translate;
	declare fires: {
		gameweekChanged: { gameweek: number };
		"change:gameweek": { gameweek: number };
	};

	protected timer?: ReturnType<typeof setTimeout>;

	/** The team's wildcards stay as they are, while its score changes all the time. */
	override get shownRecords() {
		return [this.tournament, this.season];
	}

	override attached() {
		// Nobody sees the strip move to where it starts. A wider window may have room for all rounds, and
		// a narrower one then begins with the first.
		const size = new ResizeObserver(() => this.center(0));
		size.observe(this);
		this.whileAttached(() => size.disconnect());
		this.gameweekChange();
		this.seasonChange();
		this.whileAttached(() => clearTimeout(this.timer));
	}

	gameweekChange() {
		clearTimeout(this.timer);
		this.timer = setTimeout(() => {
			this.center();
			// A list beside the strip has loaded the round's matches by now, which tell its day.
			if (this.customMatches) this.render();
		}, PAUSE);
	}

	async seasonChange() {
		const { season } = this;
		if (!this.customMatches || !season?.id) return;
		try {
			await RealMatch.load({ season_id: season.id });
			this.render();
		} catch {
			// Rounds without a day show their number.
		}
	}

	select(round: number | undefined) {
		if (round === undefined) return;
		this.gameweek = round;
		this.emit("gameweekChanged", { gameweek: round });
		this.emit("change:gameweek", { gameweek: round });
		this.center();
	}

	next() {
		const { gameweek, gameweeks: rounds = [] } = this;
		this.select(rounds[rounds.indexOf(Number(gameweek)) + 1] ?? rounds[0]);
	}

	previous() {
		const { gameweek, gameweeks: rounds = [] } = this;
		const index = rounds.indexOf(Number(gameweek));
		this.select(rounds.at(Math.max(0, index) - 1));
	}

	/** Brings the chosen round into the middle. */
	protected center(time?: number) {
		const root = this.shadowRoot;
		const cell = root?.querySelector(`[data-round="${this.gameweek}"]`);
		root?.querySelector("i-scroll")?.scrollToNode(cell, true, time);
	}
}

export default factory(Gameweeks);

declare global {
	interface HTMLElementTagNameMap {
		"kv-gameweeks": Gameweeks;
	}
}
