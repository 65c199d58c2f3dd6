import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import "../../services/live/live-updates";
import webSocket from "../../services/live/web-socket";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The bench players who have come in by themselves during a round of an entry. New ones join live, as
 * long as somebody around the element holds the tournament's room.
 *
 * @attr {Gameweek} gameweek
 */
@Component("kv")
@Template(template)
@Translation("substitutions")
@Attribute("gameweek", Gameweek)
export class Substitutions extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;

	override attached() {
		// A new substitution is no change of the round that the element holds.
		this.listen(webSocket, "fantasy:live", () => this.render());
	}
}

export default factory(Substitutions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-substitutions": Substitutions;
	}
}
