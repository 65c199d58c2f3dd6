import { racingSports, ranges } from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { MatchCollection } from "../../models/match-collection";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../sport-rules-general/sport-rules-general";
import "../sport-rules-racing/sport-rules-racing";
import "../sport-rules-ranges/sport-rules-ranges";
import template from "./template";

/**
 * How a sport's points are earned, with a heading whose cross closes the dialog around it.
 *
 * The custom property `--display-hide-sport` (none) leaves out the heading.
 *
 * @attr {String} sport
 * @attr {MatchCollection} matchCollection
 */
@Component("kv")
@Template(template)
@Translation("sport_rules")
@Attribute("sport", String)
@Attribute("matchCollection", MatchCollection)
export class SportRules extends ComponentElement {
	declare sport: string | undefined;
	declare matchCollection: MatchCollection | undefined;
	declare t: Translate;

	/** Horses race, but earn points for events. */
	get isRacing(): boolean {
		const { sport } = this;
		return sport !== "horses" && racingSports.some((name) => name === sport);
	}

	/** The match types with points of their own. */
	get variants(): string[] {
		return this.sport === "cricket" ? ["t20", "odi", "test"] : [];
	}

	get hasRanges(): boolean {
		return Object.hasOwn(ranges, this.sport ?? "");
	}
}

export default factory(SportRules);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules": SportRules;
	}
}
