import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/tabs/tabs";
import "../dashboard-tournament-info/dashboard-tournament-info";
import "../fixtures/fixtures";
import "../gameweeks/gameweeks";
import "../participants/participants";
import "../prize-distribution/prize-distribution";
import "../prizes/prizes";
import "../rules/rules";
import "../tournament-labels/tournament-labels";
import { loadTarget } from "../tournament-preview/seat";
import template from "./template";

/**
 * All about the tournament that is selected in a list, beside that list. Only saved tournaments show.
 *
 * @attr {Tournament} tournament
 * @attr {Tournament} satellite the tournament whose seats are won here, as far as it is known
 * @attr {String} tab the selected tab; the first when absent
 * @attr {Number} round the round whose fixtures show; each tournament begins with its own
 */
@Component("kv")
@Template(template)
@Translation("tournament_preview")
@Attribute("tournament", Tournament)
@Attribute("satellite", Tournament)
@Attribute("tab", String)
@Attribute("round", Number)
export class TournamentInfoPreview extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare satellite: Tournament | undefined;
	declare tab: string | undefined;
	declare round: number | undefined;
	declare t: Translate;

	get tabs(): string[] {
		const entries = this.tournament?.isDummy ? "qualifiers" : "entries";
		return ["overview", "fixtures", entries, "prizes"];
	}

	/** The tab that is marked. That of the entries stays so when the next tournament calls them otherwise. */
	get activeTab(): string | undefined {
		const { tab = "", tabs } = this;
		const [first, , entries] = tabs;
		if (["entries", "qualifiers"].includes(tab)) return entries;
		return tabs.includes(tab) ? tab : first;
	}

	override attached() {
		this.load();
	}

	tournamentChange() {
		this.round = this.tournament?.currentGameweek;
		this.load();
	}

	private load() {
		const { tournament } = this;
		if (!tournament || !(tournament.id > 0)) return;
		this.update([User.load("@me"), tournament.load()]);
		loadTarget(tournament).then(() => this.render());
	}
}

export default factory(TournamentInfoPreview);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-info-preview": TournamentInfoPreview;
	}
}
