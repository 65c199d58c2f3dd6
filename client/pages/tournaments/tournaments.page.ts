import "../../../kvw/source/atoms/loading/loading";
import "../../../kvw/source/atoms/scroll-button/scroll-button";
import "../../../kvw/source/organisms/tournaments/tournaments";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Season } from "../../../kvw/source/models/season";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { nameOf } from "../../../kvw/source/services/tournaments/tournament-statuses";
import Page from "../../page";
import { followTour } from "../../services/follow-tour";
import template from "./template";

interface LobbyState {
	select?: string[];
	tab?: string;
	season?: Season;
}

/** The lobby, with its category, league and status kept in the address. */
@Page("/tournaments/:sport/:tab/:season/:select")
@Template(template)
@Translation("header")
@Attribute("sport", String)
@Attribute("tab", String)
@Attribute("season", String)
@Attribute("select", String)
export class TournamentsPage extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare season: string | undefined;
	declare select: string | undefined;

	override attached() {
		window.scrollTo(0, 0);
		this.#fillIn();
		followTour(this);
	}

	/** An address may say less than the page's, also while the page shows. */
	#fillIn() {
		this.sport ??= "cricket";
		this.select ??= "open";
	}

	/** As long as no status was chosen in the lobby, the address keeps its own. */
	onFiltering({ season, select, tab }: LobbyState) {
		this.#fillIn();
		this.tab = tab;
		this.select = nameOf(select) ?? this.select;
		this.season = season && season.id > 0 ? String(season.id) : "all";
	}
}

export default factory(TournamentsPage);
