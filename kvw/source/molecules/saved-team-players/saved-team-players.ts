import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { FantasyPlayer } from "../../models/fantasy-player";
import { SavedTeam } from "../../models/saved-team";
import { Tournament } from "../../models/tournament";
import { loadInto } from "../../services/load-failure";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/bubble/bubble";
import template from "./template";

/**
 * The players of a saved team, as a tournament sees them.
 *
 * @attr {SavedTeam} team
 * @attr {Tournament} tournament whose positions and clubs count
 */
@Component("kv")
@Template(template)
@Translation("saved_team_players")
@Attribute("team", SavedTeam)
@Attribute("tournament", Tournament)
export class SavedTeamPlayers extends ComponentElement {
	declare t: Translate;
	declare team: SavedTeam | undefined;
	declare tournament: Tournament | undefined;

	/** None before the answer. */
	fantasyPlayers?: readonly FantasyPlayer[] | undefined;
	hasFailed = false;

	override attached() {
		const { team, tournament } = this;
		if (!team) return;
		const load = team.load(tournament ? { tournament_id: tournament.id } : {});
		loadInto(this, load);
	}
}

export default factory(SavedTeamPlayers);

declare global {
	interface HTMLElementTagNameMap {
		"kv-saved-team-players": SavedTeamPlayers;
	}
}
