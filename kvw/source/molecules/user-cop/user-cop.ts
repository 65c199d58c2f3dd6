import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { BetSlip } from "../../models/betting";
import { Task } from "../../services/loading/task";
import { segment } from "../../services/network/request";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * What somebody has staked and won, for administrators: in the fantasy games, then with his bets.
 *
 * @attr {String} id of the user in the auth API
 */
@Component("kv")
@Template(template)
@Translation("user-cop")
@Attribute("id", String)
export class UserCop extends ComponentElement {
	declare t: Translate;
	declare id: string;

	readonly figures = new Task(
		this,
		() => BetSlip.load(`user-cop/${segment(this.id)}`),
		"fantasy",
		"moxley",
	);

	override attached() {
		this.figures.run();
	}

	/** What was there is somebody else's. */
	idChange() {
		this.figures.clear();
		if (this.isConnected) this.figures.run();
	}
}

export default factory(UserCop);

declare global {
	interface HTMLElementTagNameMap {
		"kv-user-cop": UserCop;
	}
}
