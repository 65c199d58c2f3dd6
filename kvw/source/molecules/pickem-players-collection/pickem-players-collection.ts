import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { List } from "../../lib/util";
import { Assertion } from "../../models/assertion";
import { PickemCollection } from "../../models/pickem-collection";
import type { RealTeamMembership } from "../../models/real-team-membership";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

const byPlace = (one: Assertion, other: Assertion) =>
	(one.rowIndex ?? 0) - (other.rowIndex ?? 0);

/**
 * One row of a pick'em ticket: players side by side, maybe with a draw between them. A press picks one or
 * takes the pick back; one on a player's shirt opens his profile.
 *
 * @attr {PickemCollection} collection the row
 * @attr {List} selected the picks, in the order picked
 * @attr {Boolean} show nothing can be picked, and each outcome shows its points
 * @attr {String} selected-assertions JSON: how often others have picked each outcome, by its id, and
 * under `total` what those are shares of
 * @fires manipulate:pickem-player {assertions, id} the row's picks have changed
 */
@Component("kv")
@Template(template)
@Translation("pickem_players_collection")
@Attribute("collection", PickemCollection)
@Attribute("selected", List(Assertion))
@Attribute("show", Boolean)
@Attribute("selected-assertions", String)
export class PickemPlayersCollection extends ComponentElement {
	declare t: Translate;
	declare collection: PickemCollection | undefined;
	declare selected: Assertion[] | undefined;
	declare show: boolean;
	declare selectedAssertions: string | undefined;
	declare fires: {
		"manipulate:pickem-player": { assertions: Assertion[]; id: number };
	};

	override attached() {
		this.selected ??= [];
	}

	/** What can be picked, from left to right. */
	get assertions(): Assertion[] {
		return [...(this.collection?.assertions ?? [])].sort(byPlace);
	}

	get selectedAssertionsCount(): Readonly<Record<string, number>> {
		try {
			return Object(JSON.parse(this.selectedAssertions ?? "{}"));
		} catch {
			return {};
		}
	}

	/** How many per cent of the others' picks in this row an outcome has. */
	countPercentage({ id }: Assertion): number {
		const { [id]: count = 0, total } = this.selectedAssertionsCount;
		return total ? (count / total) * 100 : 0;
	}

	/** The player's club and position in the season that the match belongs to: he may have others elsewhere. */
	membershipOf(outcome: Assertion): RealTeamMembership | undefined {
		const { realMatch, realPlayer } = outcome;
		const season = realMatch?.season ?? outcome.season;
		return season
			? realPlayer?.membershipIn(season)
			: realPlayer?.realTeamMembership;
	}

	selectPlayer(outcome: Assertion) {
		const { collection, selected = [], show } = this;
		if (show || !collection) return;
		const assertions = selected.includes(outcome)
			? selected.filter(({ id }) => id !== outcome.id)
			: [...selected, outcome];
		this.selected = assertions;
		this.emit("manipulate:pickem-player", { assertions, id: collection.id });
	}

	/** A press on the shirt is none on the outcome. */
	showPlayer(event: Event, { realMatch, realPlayer }: Assertion) {
		event.stopPropagation();
		const season = realMatch?.season;
		if (!realPlayer || !season) return;
		playerProfileModal({
			player: realPlayer.id,
			playerName: realPlayer.name,
			season: season.id,
		});
	}
}

export default factory(PickemPlayersCollection);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pickem-players-collection": PickemPlayersCollection;
	}
}
