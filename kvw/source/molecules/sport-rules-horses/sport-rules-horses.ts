/*
 * Defines the element that shows what horse racing pays the horse and its people. The rule set is
 * looked up by sport, its keys are narrowed to known events, and points are read by event and
 * category. The table reads those steps directly, while the list view goes through a getter built
 * on the same steps, so both views draw on the same numbers.
 */
import {
	type PositionPoints,
	type RuleEntry,
	rules,
} from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import { status } from "../sport-rules-general/status";
import template from "./template";

type Rules = Readonly<Record<string, RuleEntry>>;

/**
 * Works as a filter and does not set the order of the rows.
 */
const events = [
	"rank1",
	"rank2",
	"rank3",
	"finished",
	"prize_money",
	"gallop",
	"disqualified",
];

/** All horses earn what the three-year-olds do, riders what the coaches do. */
const categories = ["age3", "coach"] as const;

interface Points {
	rule: string;
	type: (typeof categories)[number];
	value: number;
}

/**
 * The points of horse racing, for the horse and for its people.
 *
 * @attr {Boolean} displayAsList two lists instead of a table
 */
@Component("kv")
@Template(template)
@Translation("sport_rules_horses")
@Attribute("displayAsList", Boolean)
export class SportRulesHorses extends ComponentElement {
	declare displayAsList: boolean;
	declare t: Translate;

	sport?: string;

	readonly headers = ["scoring", "horse_points", "helper_points"] as const;
	readonly categoryNames = categories;

	override attached() {
		// A sport assigned before the element is attached is kept.
		this.sport ??= "horses";
	}

	get rule(): Rules | undefined {
		return (rules as Readonly<Record<string, Rules>>)[this.sport ?? ""];
	}

	/** The events that earn points. */
	rows(rule: Rules): string[] {
		// The order is that of the keys in the rule set, so "disqualified" can come before
		// "gallop" although the list above has them the other way round.
		return Object.keys(rule).filter((name) => events.includes(name));
	}

	pointsOf(
		rule: Rules,
		name: string,
		type: Points["type"],
	): number | undefined {
		// The cast expects an entry with points by category. On a plain number the lookup gives
		// undefined, and a name missing from the rule set would throw, so pass names that come
		// from `rows`.
		return (rule[name] as PositionPoints)[type];
	}

	get positionsForHorses(): Record<Points["type"], Points[]> {
		const rule = this.rule ?? {};
		const of = (type: Points["type"]) =>
			this.rows(rule).flatMap((name) => {
				const value = this.pointsOf(rule, name, type);
				// An event that pays this category nothing is dropped, whereas a value of 0 would
				// stay. The table keeps such an event as a row with an empty cell.
				return value === undefined ? [] : { rule: name, type, value };
			});
		return { age3: of("age3"), coach: of("coach") };
	}

	status(value: number | undefined) {
		return status(value);
	}
}

export default factory(SportRulesHorses);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules-horses": SportRulesHorses;
	}
}
