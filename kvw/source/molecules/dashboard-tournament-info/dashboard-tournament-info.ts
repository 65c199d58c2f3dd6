import { Attribute, Component, factory, Template } from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { Looks } from "../../look/looks";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { fantasyRoom } from "../../services/live/fantasy-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import "../prizes/prizes";
import template from "./template";

/**
 * The facts about a tournament, kept live. With a round it loads the tournament as of that round;
 * without one it shows what the record holds.
 *
 * Looks: `no-header`, `lite` (labels and values in two columns).
 *
 * Custom properties: `--header-display`, `--first-row` (the name), `--tournament-info-buyin-display`
 * and `--tournament-info-cost-display` (a theme shows one of the two), `--tournament-info-rake-display`,
 * `--dashboard-tournament-info-prizes-display`, `--second-row-color` of every other row,
 * `--tournament-info-label-color`, `--tournament-info-value-color`,
 * `--tournament-info-value-font-weight`.
 *
 * @attr {Tournament} tournament
 * @attr {Number} round
 * @attr {String} financial the host's currency; amounts are written in that of the page
 */
@Component("kv")
@Template(template)
@Translation("dashboard_tournament_info")
@Attribute("tournament", Tournament)
@Attribute("round", Number)
@Attribute("financial", String)
@mixin(fantasyRoom)
export class DashboardTournamentInfo extends Looks(["no-header", "lite"]) {
	declare tournament: Tournament | undefined;
	declare round: number | undefined;
	declare financial: string | undefined;
	declare t: Translate;

	/** Who is looking, once a round was loaded. */
	user?: User | undefined;

	get isBackoffice(): boolean {
		return this.user?.role === "admin" || this.user?.role === "support";
	}

	override attached() {
		this.financial ||= "€";
		this.changed();
	}

	override changed() {
		const { round, tournament } = this;
		if (tournament && tournament.id > 0 && round)
			this.update([User.load("@me"), tournament.load({ round })]);
	}
}

export default factory(DashboardTournamentInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-tournament-info": DashboardTournamentInfo;
	}
}
