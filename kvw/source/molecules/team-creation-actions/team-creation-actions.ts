import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import { WhiteLabel } from "../../models/white-label";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The tools above the line-up in the making. The builder does what they ask for. Others find a tool by
 * the class of its icon's block, such as "reset".
 *
 * @attr {FantasyTeam} team the entry; a stored one gets back its line-up instead of losing it
 * @fires team-creation-action:reset
 * @fires team-creation-action:revert
 * @fires team-creation-action:saveTeam
 */
@Component("kv")
@Template(template)
@Translation("team_creation_actions")
@Attribute("team", FantasyTeam)
export class TeamCreationActions extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;

	whiteLabel?: WhiteLabel | undefined;

	override attached() {
		this.update(WhiteLabel.load());
	}

	reset() {
		this.emit("team-creation-action:reset");
	}

	revert() {
		this.emit("team-creation-action:revert");
	}

	saveTeam() {
		this.emit("team-creation-action:saveTeam");
	}
}

export default factory(TeamCreationActions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-creation-actions": TeamCreationActions;
	}
}
