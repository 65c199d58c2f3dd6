import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import { Tournament } from "../../models/tournament";
import fantasyListener from "../../services/live/fantasy-listener";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * The facts about an entry in one round, kept live.
 *
 * Custom properties: `--dashboard-team-info-owner-display` with "none" hides the owner.
 *
 * @attr {FantasyTeam} team
 * @attr {Gameweek} gameweek the entry's round
 * @attr {Tournament} tournament
 * @attr {String} price what the entry is worth, if not what its players cost in the round
 * @attr {Number} transfer-total the transfers it has used; left out where nobody counts them
 */
@Component("kv")
@Template(template)
@Translation("dashboard_team_info")
@Attribute("team", FantasyTeam)
@Attribute("gameweek", Gameweek)
@Attribute("tournament", Tournament)
@Attribute("price", String)
@Attribute("transfer-total", Number)
@mixin(fantasyListener)
export class DashboardTeamInfo extends ComponentElement {
	declare team: FantasyTeam | undefined;
	declare gameweek: Gameweek | undefined;
	declare tournament: Tournament | undefined;
	declare price: string | undefined;
	declare transferTotal: number | undefined;
	declare t: Translate;

	get teamCost(): string | number | undefined {
		return this.price || this.gameweek?.totalCost;
	}

	get remainingPlayers(): number | undefined {
		return this.gameweek?.remainingPlayers.length;
	}
}

export default factory(DashboardTeamInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-team-info": DashboardTeamInfo;
	}
}
