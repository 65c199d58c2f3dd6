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
import { fantasyRoom } from "../../services/live/fantasy-listener";
import webSocket from "../../services/live/web-socket";
import { announce } from "../../services/page/announce";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/** A score on a match day changes all the time: who hears the page hears it so often at most. */
const SILENCE = 30_000;

/**
 * The points and ranks of an entry, in the round and in all, kept live.
 *
 * @attr {Gameweek} gameweek the entry's round; without one there is nothing to see
 * @attr {Tournament} tournament
 * @attr {Boolean} own the user's own entry: changes of its round's points are spoken, too
 * @slot refresh between the two scores
 */
@Component("kv")
@Template(template)
@Translation("score_summary")
@Attribute("gameweek", Gameweek)
@Attribute("tournament", Tournament)
@Attribute("own", Boolean)
@mixin(fantasyRoom)
export class ScoreSummary extends ComponentElement {
	declare gameweek: Gameweek | undefined;
	declare tournament: Tournament | undefined;
	declare own: boolean;
	declare t: Translate;

	/** The points that are known to who hears the page. */
	#told: number | undefined;
	#silence?: ReturnType<typeof setTimeout> | undefined;

	override get shownRecords() {
		return [...super.shownRecords, this.gameweek?.fantasyTeam];
	}

	override attached() {
		this.gameweekChange();
		this.listen(webSocket, "fantasy:live", () => this.#tell()).whileAttached(
			() => clearTimeout(this.#silence),
		);
	}

	gameweekChange() {
		clearTimeout(this.#silence);
		this.#silence = undefined;
		this.#told = this.gameweek?.totalScore;
	}

	#tell() {
		const score = this.gameweek?.totalScore;
		if (!this.own || this.#silence || score === this.#told) return;
		this.#told = score;
		announce(`${this.t("gwPoints")}: ${score}`);
		this.#silence = setTimeout(() => {
			this.#silence = undefined;
			this.#tell();
		}, SILENCE);
	}
}

export default factory(ScoreSummary);

declare global {
	interface HTMLElementTagNameMap {
		"kv-score-summary": ScoreSummary;
	}
}
