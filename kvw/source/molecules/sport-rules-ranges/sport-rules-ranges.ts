import {
	type Band,
	type Comparison,
	type RangeSet,
	ranges,
	rules,
} from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { upperFirst } from "../../lib/util";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

const order = ["economy", "strike_rate"];

const bands: readonly Band[] = [
	"great",
	"good",
	"okay",
	"bad",
	"worse",
	"awful",
];

const symbols: readonly [name: string, symbol: Comparison][] = [
	["gt", ">"],
	["geq", ">="],
	["leq", "<="],
	["lt", "<"],
];

/** One band of a rate: "from 4, below 5". */
interface Step {
	name: string;
	display: string;
	points: number | undefined;
}

/**
 * The points that a rate earns, such as a bowler's runs per over: one table for each rate.
 *
 * @attr {String} sport
 * @attr {String} variant a match type of cricket
 */
@Component("kv")
@Template(template)
@Translation("sport_rules")
@Attribute("sport", String)
@Attribute("variant", String)
export class SportRulesRanges extends ComponentElement {
	declare sport: string | undefined;
	declare variant: string | undefined;
	declare t: Translate;

	protected get ranges(): Readonly<Record<string, RangeSet>> {
		const all = ranges as Readonly<Record<string, Record<string, RangeSet>>>;
		return all[this.sport ?? ""] ?? {};
	}

	get rangeNames(): string[] {
		const ending = this.variant ? `_${this.variant}` : "";
		return Object.keys(this.ranges)
			.filter((name) => name.endsWith(ending))
			.map((name) => name.slice(0, name.length - ending.length))
			.sort((a, b) => order.indexOf(a) - order.indexOf(b));
	}

	rangeSteps(name: string): Step[] {
		const range = this.ranges[name] ?? this.ranges[`${name}_${this.variant}`];
		const points = (rules as Readonly<Record<string, object>>)[
			this.sport ?? ""
		];
		return bands.flatMap((band) => {
			const bounds = range?.[band];
			if (!bounds) return [];
			const texts = symbols.flatMap(([text, symbol]) => {
				const value = bounds[symbol];
				return value ? [this.t(`range.${text}`, { value })] : [];
			});
			const step = `${name}_${band}`;
			return {
				name: step,
				display: upperFirst(texts.join(", ")),
				points: points && (Reflect.get(points, step) as number | undefined),
			};
		});
	}

	status(value: number): "positive" | "negative" {
		return value > 0 ? "positive" : "negative";
	}
}

export default factory(SportRulesRanges);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules-ranges": SportRulesRanges;
	}
}
