import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Answer } from "../../lib/model";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/loader/loader";
import "../../molecules/live-events/live-events";
import "../../molecules/match-status/match-status";
import template from "./template";

/**
 * The live feed of a round of cycling or cross-country skiing: all its parts with what has happened in
 * them, the one nearest the finish first.
 *
 * It joins no room: what holds it follows the season.
 *
 * @attr {Season} season
 * @attr {Number} round
 */
@Component("kv")
@Template(template)
@Translation("fake_matches")
@Attribute("season", Season)
@Attribute("round", Number)
export class FakeMatch extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare round: number | undefined;

	/** The round's matches. */
	readonly loading = new Task(
		this,
		async (): Promise<Partial<Answer>> => {
			const { round, season } = this;
			return season && round !== undefined
				? RealMatch.load({ season_id: season.id, round })
				: { realMatches: [] };
		},
		"realMatches",
	);

	override attached() {
		loadAfresh(this, () => this.loading.run());
	}

	override changed() {
		this.loading.clear();
		this.loading.run();
	}
}

export default factory(FakeMatch);

declare global {
	interface HTMLElementTagNameMap {
		"kv-fake-match": FakeMatch;
	}
}
