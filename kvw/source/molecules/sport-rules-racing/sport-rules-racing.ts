import type { Ladders } from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../sport-rules-general/sport-rules-general";
import { type ExtraRow, extraRows, inOrder, laddersOf } from "./ladders";
import template from "./template";

/**
 * What each place earns in a racing sport, one table for each ranking, and the sport's other points.
 *
 * The custom property `--racing-rules-table` shows the tables of cross-country skiing that are left
 * out otherwise.
 *
 * @attr {String} sport
 */
@Component("kv")
@Template(template)
@Translation("sport_rules")
@Attribute("sport", String)
export class SportRulesRacing extends ComponentElement {
	declare sport: string | undefined;
	declare t: Translate;

	get ladders(): Ladders {
		return laddersOf(this.sport ?? "");
	}

	get ladderNames(): string[] {
		return inOrder(Object.keys(this.ladders));
	}

	/** The rows below the places of a ladder. */
	additionalRanks(name: string): ExtraRow[] {
		return extraRows(this.sport ?? "", name);
	}

	status(value: number): "positive" | "negative" {
		return value > 0 ? "positive" : "negative";
	}
}

export default factory(SportRulesRacing);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules-racing": SportRulesRacing;
	}
}
