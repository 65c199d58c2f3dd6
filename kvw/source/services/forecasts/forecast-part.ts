import { Attribute, ComponentElement } from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import emitter from "../emitter";
import "../live/live-updates";
import { soon } from "../live/soon";
import { Task } from "../loading/task";
import type { Translate } from "../texts/translation";
import { FinalPlaces } from "./final-places";

/**
 * Loads what an entry foretells, with all that it is measured by. The answer lists what counts: after a
 * change of the forecast the entry's own relations hold the former one, too.
 */
export const loadForecast = (team: FantasyTeam, $reload = false) =>
	team.load("predictions", { $reload });

/**
 * The base of elements that show a part of an entry's forecast beside what has become of it. All parts
 * share one answer, and are drawn again when one of the tournament's matches changes. They join no room:
 * what holds them does.
 *
 * @attr {FantasyTeam} team the entry
 */
@Attribute("team", FantasyTeam)
export abstract class ForecastPart extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;

	readonly #places = new FinalPlaces(this);
	readonly forecast = new Task(this, loadForecast, "predictions").take(() =>
		this.#places.answered(),
	);

	override attached() {
		this.#places.attached();
		this.#load();
		this.listen(
			emitter,
			"socket:reload",
			soon(this, () => this.#load(true)),
		);
	}

	override get shownRecords(): readonly (object | undefined)[] {
		const matches = this.team?.tournament?.realMatches ?? [];
		return [...super.shownRecords, ...matches];
	}

	teamChange() {
		this.forecast.clear();
		this.#load();
	}

	#load($reload = false) {
		if (this.team) this.forecast.run(this.team, $reload);
	}
}
