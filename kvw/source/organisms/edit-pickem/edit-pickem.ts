import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import loadMatches from "../../services/load-matches";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../molecules/create-pickem-collection/create-pickem-collection";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/seasons-pane/seasons-pane";
import { firstMatch } from "./first-match";
import template from "./template";

/**
 * Where the rows of a new pick'em game are put together: somebody chooses a season, a round and a match,
 * and picks players from its line-ups. The rows are those of `kv-create-pickem-collection`, which also
 * hands them on.
 *
 * @attr {Season} season
 * @attr {Number} round
 * @attr {RealMatch} match whose line-ups are shown
 * @attr {String} pickem-type "2way" or "3way"
 */
@Component("kv")
@Template(template)
@Translation("edit_pickems")
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
@Attribute("pickem-type", String)
export class EditPickem extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;
	declare pickemType: string | undefined;

	/** The round that was chosen just now, while its matches are on their way. */
	coming: number | undefined;
	/** A round, without its number the season's current one, and the match to begin with. */
	readonly choice = new Task(
		this,
		async (wanted: Season, wantedRound?: number) => {
			const { realMatches = [], season = wanted } = await loadMatches(
				wantedRound === undefined
					? { season: wanted, pending: true }
					: { season: wanted, round: wantedRound },
			);
			const round = wantedRound ?? season.currentRound;
			const nearest = firstMatch(season, round, realMatches);
			// A game can't be made of matches that have begun.
			const next = realMatches.find(({ isStarted }) => !isStarted);
			const match = nearest?.isStarted ? (next ?? nearest) : nearest;
			return { season, round, match };
		},
	).take((choice) => Object.assign(this, choice, { coming: undefined }));
	readonly lineups = new Task(
		this,
		(match: RealMatch) => match.load(),
		"realPlayerMatchStats",
	);

	override attached() {
		if (this.round === undefined) this.chooseSeason(this.season);
		loadAfresh(this, () => this.match && this.lineups.run(this.match));
	}

	matchChange() {
		this.lineups.clear();
		if (this.match) this.lineups.run(this.match);
	}

	chooseSeason(season: Season | undefined) {
		if (!season) return;
		this.coming = undefined;
		this.choice.run(season);
	}

	chooseRound(round: number) {
		if (!this.season) return;
		this.coming = round;
		this.choice.run(this.season, round);
	}

	/** A match that is chosen meanwhile goes before a round on its way. */
	chooseMatch(match: RealMatch | undefined) {
		this.coming = undefined;
		this.choice.clear();
		this.match = match;
	}

	/** Whether the player stands in one of the rows. */
	isSelected(entry: RealPlayerMatchStat): boolean {
		const rows = this.shadowRoot?.querySelector("kv-create-pickem-collection");
		return rows?.isSelected(entry) ?? false;
	}

	add(player: RealPlayerMatchStat) {
		emitter.emit("pickem:addPlayer", { player });
	}

	showProfile({ realPlayer }: RealPlayerMatchStat) {
		playerProfileModal({
			player: realPlayer,
			playerName: realPlayer?.name,
			season: this.season,
		});
	}
}

export default factory(EditPickem);

declare global {
	interface HTMLElementTagNameMap {
		"kv-edit-pickem": EditPickem;
	}
}
