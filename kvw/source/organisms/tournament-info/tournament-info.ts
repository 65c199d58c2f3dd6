import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../molecules/tournament-duration/tournament-duration";
import "../../molecules/tournament-matches/tournament-matches";
import template from "./template";

/**
 * What somebody wants to know of a tournament while he builds a team: its leagues, its matches and
 * its times. It is empty until the leagues have come.
 *
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team the entry that is changed
 * @attr {String} context "edit" for an entry; any other for a new team
 * @slot prizes
 * @slot rules
 */
@Component("kv")
@Template(template)
@Translation("tournament_info")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("context", String)
export class TournamentInfo extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare context: string | undefined;

	declare seasons: Season[] | undefined;

	override attached() {
		const { context, team, tournament } = this;
		if (context === "edit") {
			if (team) this.update(team.load("edit"));
		} else if (tournament)
			this.update(FantasyTeam.load("new", { tournament_id: tournament.id }));
	}
}

export default factory(TournamentInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-info": TournamentInfo;
	}
}
