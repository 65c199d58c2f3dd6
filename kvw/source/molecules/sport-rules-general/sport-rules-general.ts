import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { MatchCollection } from "../../models/match-collection";
import { positionKey } from "../../services/sport-rules";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	type Entry,
	golfSeasonRules,
	order,
	type Table,
	tableOf,
	whiteLists,
} from "./events";
import { status } from "./status";
import template from "./template";

const isByPosition = (
	entry: Entry | undefined,
): entry is Extract<Entry, object> => typeof entry === "object";

/**
 * The points of a sport, event by event: one row for each, or one for each position where they earn
 * different points.
 *
 * Custom properties: `--sport-rules-background`, `--sport-rule-font-size`, `--sport-rule-padding`,
 * `--sport-rule-max-width`.
 *
 * @attr {String} sport "football" when absent
 * @attr {String} variant a match type of cricket: "t20", "odi" or "test"
 * @attr {MatchCollection} matchCollection tells whether golf is played by rounds or by tournaments
 */
@Component("kv")
@Template(template)
@Translation("sport_rules")
@Attribute("sport", String)
@Attribute("variant", String)
@Attribute("matchCollection", MatchCollection)
export class SportRulesGeneral extends ComponentElement {
	declare sport: string | undefined;
	declare variant: string | undefined;
	declare matchCollection: MatchCollection | undefined;
	declare t: Translate;

	override attached() {
		this.sport ||= "football";
		this.variant ??= "";
	}

	get rule(): Table | undefined {
		return tableOf(this.sport ?? "");
	}

	/** The events shown, in their order. */
	get ruleNames(): string[] | undefined {
		const { matchCollection, rule, sport = "", variant } = this;
		if (!rule) return undefined;
		const ending = variant ? `_${variant}` : "";
		const isSeason = sport === "golf" && matchCollection?.isWeekly;
		const shown = isSeason ? golfSeasonRules : (whiteLists[sport] ?? order);
		return Object.keys(rule)
			.map((name) =>
				name.endsWith(ending)
					? name.slice(0, name.length - ending.length)
					: name,
			)
			.filter((name) => shown.includes(name))
			.sort((a, b) => order.indexOf(a) - order.indexOf(b));
	}

	/** The positions that have a row of their own. */
	positions(rule: Table, name: string): string[] {
		const entry = rule[name];
		if (!isByPosition(entry)) return ["all"];
		const { n, ...points } = entry;
		const positions = Object.keys(points);
		// Men and women earn the same.
		if (this.sport === "curling")
			return positions.filter((position) => position.startsWith("female"));
		if (name === "try_goal") return ["forward", "back"];
		const isSame = new Set(Object.values(points)).size === 1;
		return isSame ? positions.slice(0, 1) : positions;
	}

	score(rule: Table, name: string, position: string): number | string {
		const entry = rule[name] ?? rule[`${name}_${this.variant}`] ?? "";
		if (!isByPosition(entry)) return entry;
		const points = entry as Readonly<Record<string, number>>;
		const rows: Record<string, string> = {
			forward: "forward_front",
			back: "back_outside",
		};
		const key = name === "try_goal" ? (rows[position] ?? position) : position;
		return points[key] ?? "";
	}

	/** What the text of a row may name. */
	data(sport: string, rule: Table, name: string, position: string): object {
		const entry = rule[name];
		if (entry === undefined) return {};
		return {
			position: this.t(positionKey(sport, position, "long")),
			n: isByPosition(entry) ? entry.n : undefined,
		};
	}

	status(value: number | string) {
		return status(value);
	}
}

export default factory(SportRulesGeneral);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-rules-general": SportRulesGeneral;
	}
}
