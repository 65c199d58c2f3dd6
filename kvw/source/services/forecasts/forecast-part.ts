import { Attribute, ComponentElement } from "../../lib/component";
import { onRecordsChanged } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import emitter from "../emitter";
import "../live/live-updates";
import { soon } from "../live/soon";
import { Task } from "../loading/task";
import type { Translate } from "../texts/translation";

/**
 * Loads what an entry foretells, with all that it is measured by. The answer lists what counts: after a
 * change of the forecast the entry's own relations hold the former one, too.
 */
export const loadForecast = (team: FantasyTeam, $reload = false) =>
	team.load("predictions", { $reload });

/**
 * The base of elements that show a part of an entry's forecast beside what has become of it. All parts
 * share one answer. Matches may change as they are played: whenever one of the forecast's does, the part
 * is drawn again. It joins no room: what holds the parts does.
 *
 * @attr {FantasyTeam} team the entry
 */
@Attribute("team", FantasyTeam)
export abstract class ForecastPart extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;

	readonly forecast = new Task(this, loadForecast, "predictions");

	override attached() {
		this.#load();
		this.listen(
			emitter,
			"socket:reload",
			soon(this, () => this.#load(true)),
		).whileAttached(
			onRecordsChanged((records) => {
				const matches = this.team?.tournament?.realMatches;
				if (matches?.some((match) => records.has(match))) this.render();
			}),
		);
	}

	teamChange() {
		this.forecast.clear();
		this.#load();
	}

	#load($reload = false) {
		if (this.team) this.forecast.run(this.team, $reload);
	}
}
