import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import "../../atoms/icons/icons";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import { type Badge, badgesOf } from "./badges";
import template from "./template";

/**
 * The rules of a tournament in short sentences. It shows what is known of the record when it is
 * drawn, and loads nothing.
 *
 * Custom properties: `--header-display-block` (`none` takes the heading away), `--rules-font-size`
 * of the heading, `--rule-padding` of each line, `--rules-list-color`.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("tournament_rules")
@Attribute("tournament", Tournament)
export class Rules extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare t: Translate;

	get rules(): Badge[] {
		return badgesOf(this.tournament);
	}
}

export default factory(Rules);

declare global {
	interface HTMLElementTagNameMap {
		"kv-rules": Rules;
	}
}
