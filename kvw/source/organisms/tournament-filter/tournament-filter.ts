import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import store, { type FilterValues } from "../../services/tournament-filter";
import "../../atoms/accordion/accordion";
import "../../atoms/button/button";
import "../../atoms/dropdown/dropdown";
import "../../atoms/icons/icons";
import "../../atoms/radio-collection/radio-collection";
import "../../atoms/toggle/toggle";
import "../../molecules/tournament-filter-slider/tournament-filter-slider";
import template from "./template";

/** The squads that a sport is played with. */
const squadSizes: Record<string, string[]> = {
	football: [
		"football",
		"five_a_side",
		"six_a_side",
		"flexi_five",
		"flexi_six",
	],
	hockey: ["hockey"],
	basket: ["basket", "basket_five_a_side"],
};

const prizeTypes = [
	"normal",
	"double_or_nothing",
	"winner_takes_all",
	"satellite",
];

/**
 * Narrows a list of tournaments. It keeps no values: it writes them into the shared filter, and
 * whoever shows the list subscribes there.
 *
 * @attr {Boolean} financial offers prize types and buy-ins
 * @attr {Boolean} expanded the further filters are open
 * @attr {String} sport whose squad sizes are offered, unless the filter names a game
 */
@Component("kv")
@Template(template)
@Translation("tournament_filter")
@Attribute("financial", Boolean)
@Attribute("expanded", Boolean)
@Attribute("sport", String)
export class TournamentFilter extends ComponentElement {
	declare t: Translate;
	declare financial: boolean;
	declare expanded: boolean;
	declare sport: string | undefined;

	readonly lengths = ["all", "multi", "single"];

	override attached() {
		const subscription = store.subscribe(() => this.render());
		this.whileAttached(() => subscription.unsubscribe());
	}

	get values(): FilterValues {
		return store.filter;
	}

	get dropdowns(): string[] {
		const always = ["statuses", "squad_sizes"];
		return this.financial ? [...always, "prize_types"] : always;
	}

	/** The squad sizes of the present game. */
	get multiFilter(): string[] | undefined {
		return squadSizes[String(this.values.game_type || this.sport)];
	}

	entries(key: string): string[] {
		if (key === "statuses") return Tournament.statuses;
		return (key === "prize_types" ? prizeTypes : this.multiFilter) ?? [];
	}

	#list(key: string): string[] {
		return (this.values[key] as string[] | undefined) ?? [];
	}

	isChecked(key: string, entry: string): boolean {
		return this.#list(key).includes(entry);
	}

	isAllChecked(key: string): boolean {
		const { length } = this.#list(key);
		return length === 0 || length === this.entries(key).length;
	}

	checkAll(key: string) {
		delete this.values[key];
	}

	toggle(key: string, entry: string) {
		const list = this.#list(key);
		const next = list.includes(entry)
			? list.filter((other) => other !== entry)
			: [...list, entry];
		if (next.length > 0) this.values[key] = next;
		else delete this.values[key];
	}

	isLength({ length }: FilterValues, choice: string): boolean {
		return (length || "all") === choice;
	}

	toggleLength(choice: string) {
		if (choice === "all") delete this.values.length;
		else this.values.length = choice;
	}

	reset() {
		const { tab } = this.values;
		store.reset({ descending: false, ...(tab ? { tab } : {}) });
	}
}

export default factory(TournamentFilter);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-filter": TournamentFilter;
	}
}
