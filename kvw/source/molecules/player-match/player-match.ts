import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { RealTeamMembership } from "../../models/real-team-membership";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/accordion/accordion";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../player-stats/player-stats";
import template from "./template";

/** A rider's climbs and sprints in one stage. */
export interface StageRanks {
	climbRanks: readonly number[];
	climbPoints: number;
	sprintRanks: readonly number[];
	sprintPoints: number;
}

/**
 * One match of a player: against whom or in which event, what he cost, and what he earned. It opens to
 * tell what for.
 *
 * @attr {RealMatch} match
 * @attr {RealTeamMembership} membership the player in his team
 * @attr {RealPlayerMatchStat} match-stats what he did; looked up among the known records when absent
 * @attr {JSON} stageranks the climbs and sprints of a cycling stage
 */
@Component("kv")
@Template(template)
@Translation("player_match")
@Attribute("match", RealMatch)
@Attribute("membership", RealTeamMembership)
@Attribute("match-stats", RealPlayerMatchStat)
@Attribute("stageranks", JSON)
export class PlayerMatch extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare membership: RealTeamMembership | undefined;
	declare matchStats: RealPlayerMatchStat | undefined;
	declare stageranks: StageRanks | undefined;

	isOpen = false;

	setOpen(isOpen: boolean) {
		this.isOpen = isOpen;
		this.render();
	}

	/** What the player did in the match, if anything is known of it. */
	get record(): RealPlayerMatchStat | undefined {
		const { match, matchStats, membership } = this;
		return (
			matchStats ??
			// Below 0 are records that were made here for those who train and ride.
			match?.realPlayerMatchStats.find(
				({ id, realPlayerId }) =>
					id > 0 && realPlayerId === membership?.realPlayerId,
			)
		);
	}
}

export default factory(PlayerMatch);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-match": PlayerMatch;
	}
}
