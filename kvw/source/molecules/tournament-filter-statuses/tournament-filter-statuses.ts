import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import { groups, nameOf } from "../../services/tournaments/tournament-statuses";
import "../../atoms/select/select";
import template from "./template";

/**
 * Chooses which tournaments a list shows: open, running, closed or all.
 *
 * @attr {String} status the group that the host shows
 * @fires statusChanged {statuses} the names of the chosen groups
 */
@Component("kv")
@Template(template)
@Translation("tournament_filter")
@Attribute("status", String)
export class TournamentFilterStatuses extends ComponentElement {
	declare t: Translate;
	declare status: string | undefined;
	declare fires: { statusChanged: { statuses: string[] } };

	/** The chosen groups; none before the element is in the page. */
	selected?: string[];

	get isAll(): boolean {
		return this.selected?.length === groups.length;
	}

	override attached() {
		this.selected = [this.status ?? ""];
	}

	/** The host's echo of a choice keeps it; another status is a choice made elsewhere. */
	statusChange(status: string | null) {
		if (status !== nameOf(this.selected)) this.selected = [status ?? ""];
	}

	choose(value: string) {
		if (value && value !== "all") this.selected = [value];
		else this.selected = this.isAll ? ["open"] : [...groups];
		this.emit("statusChanged", { statuses: this.selected });
		this.render();
	}
}

export default factory(TournamentFilterStatuses);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-filter-statuses": TournamentFilterStatuses;
	}
}
