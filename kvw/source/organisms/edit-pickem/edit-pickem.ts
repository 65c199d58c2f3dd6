import { Attribute, Component, factory, Template } from "../../lib/component";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import { loadAfresh } from "../../services/loading/lists";
import { SmallTask, Task } from "../../services/loading/task";
import playerProfileModal from "../../services/player-profile-modal";
import { Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../molecules/create-pickem-collection/create-pickem-collection";
import { MatchBuilder } from "./match-builder";
import template from "./template";

/**
 * Where the rows of a new pick'em game are put together: somebody chooses a season, a round and a match,
 * and picks players from its line-ups. The rows are those of `kv-create-pickem-collection`, which also
 * hands them on.
 *
 * @attr {String} pickem-type "2way" or "3way"
 */
@Component("kv")
@Template(template)
@Translation("edit_pickems")
@Attribute("pickem-type", String)
export class EditPickem extends MatchBuilder {
	declare pickemType: string | undefined;

	/** The pane of leagues shares the request, and says nothing when it fails. */
	readonly leagues = new SmallTask(
		this,
		() => Season.load("@me"),
		"seasons",
	).take(() => this.shadowRoot?.querySelector("kv-seasons-pane")?.load());
	readonly lineups = new Task(
		this,
		(match: RealMatch) => match.load(),
		"realPlayerMatchStats",
	);

	/** A game can't be made of matches that have begun. */
	override firstMatch(
		season: Season,
		round: number | undefined,
		matches: readonly RealMatch[],
	) {
		const nearest = super.firstMatch(season, round, matches);
		const next = matches.find(({ isStarted }) => !isStarted);
		return nearest?.isStarted ? (next ?? nearest) : nearest;
	}

	override attached() {
		super.attached();
		this.leagues.run();
		loadAfresh(this, () => this.match && this.lineups.run(this.match));
	}

	matchChange() {
		this.lineups.clear();
		if (this.match) this.lineups.run(this.match);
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
