import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import template from "./template";

/**
 * What the marks beside the players' clubs say: whether a player can be expected to play.
 *
 * @attr {String} sport "football" unless it is set
 */
@Component("kv")
@Template(template)
@Translation("dashboard")
@Attribute("sport", String)
export class PlayerStatusInfo extends ComponentElement {
	declare sport: string | undefined;
	declare t: Translate;

	get statuses(): readonly string[] {
		return this.sport === "cycling_vm"
			? ["confirmed", "unavailable", "injured_suspended"]
			: [
					"confirmed",
					"available",
					"possible",
					"doubtful",
					"unavailable",
					"injured_suspended",
				];
	}

	override attached() {
		this.sport ||= "football";
	}
}

export default factory(PlayerStatusInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-status-info": PlayerStatusInfo;
	}
}
