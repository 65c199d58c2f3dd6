import { sports as sportIds } from "../../../../kelvane-rules";
import { afterLayout } from "../../lib/after-layout";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	groupCount,
	sportGroups,
} from "../../services/tournaments/sport-groups";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

/** Counts by sport, by group and for "allSports"; a text stands for a sport that is yet to come. */
export type SportCounts = Record<string, number | string | null | undefined>;

const ALL = "allSports";

const inOrder = Object.entries(sportIds)
	.sort(([, a], [, b]) => a - b)
	.map(([sport]) => sport);

/**
 * The row of sports, each with a count. On the bus, `sportMyGamesChanged` tells of a choice too.
 *
 * @attr {String} sport the chosen one
 * @attr {JSON} sports counts by sport; a sport that is not in it is not offered
 * @attr {Boolean} groupsEnabled sports of a configured group are one item
 * @attr {Boolean} showAllSports an item for all sports comes first
 * @attr {Boolean} readonly clicks choose nothing
 * @fires sportChanged {sport} also when the sport was chosen already
 * @slot what the host puts beside the row
 */
@Component("kv")
@Template(template)
@Translation("tournaments")
@Attribute("sport", String)
@Attribute("sports", JSON)
@Attribute("groupsEnabled", Boolean)
@Attribute("showAllSports", Boolean)
@Attribute("readonly", Boolean)
export class SportSelector extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare sports: SportCounts | undefined;
	declare groupsEnabled: boolean;
	declare showAllSports: boolean;
	declare readonly: boolean;
	declare fires: { sportChanged: { sport: string } };

	override attached() {
		this.changed();
	}

	override changed() {
		this.render(() => {
			const row = this.shadowRoot?.querySelector("i-scroll");
			const item = row?.querySelector(".active");
			// Where the row scrolls, the chosen sport may lie beyond its end.
			if (item) afterLayout(item, () => row?.scrollToNode(item, true, 0));
		});
	}

	/** The items in their order. */
	get sportTypes(): string[] | undefined {
		const { sports } = this;
		if (!sports) return undefined;
		const groups = this.groupsEnabled ? sportGroups() : {};
		const members = Object.values(groups).flat();
		return [
			...(this.showAllSports ? [ALL] : []),
			...inOrder.filter(
				(sport) => (sports[sport] ?? null) !== null && !members.includes(sport),
			),
			...Object.keys(groups).filter((group) => this.sportCount(group, sports)),
		];
	}

	sportCount(item: string, sports: SportCounts = {}) {
		return item in sportGroups()
			? groupCount(item, (sport) => sports[sport])
			: sports[item];
	}

	label(item: string, sports = this.sports) {
		const count = this.sportCount(item, sports);
		return typeof count === "string" ? this.t(count) : count;
	}

	select(item: string) {
		if (this.readonly || this.sports?.[item] === "tba") return;
		this.sport = item;
		this.emit("sportChanged", { sport: item });
		emitter.emit("sportMyGamesChanged", item);
	}
}

export default factory(SportSelector);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sport-selector": SportSelector;
	}
}
