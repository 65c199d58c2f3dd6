/*
 * Loads the players of a saved team and has them drawn. Attaching the element runs the players
 * task, which calls the team's load, and the template shows that task's state.
 */
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { SavedTeam } from "../../models/saved-team";
import { Tournament } from "../../models/tournament";
import { Task } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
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

	readonly players = new Task(
		this,
		(team: SavedTeam) =>
			team.load(this.tournament ? { tournament_id: this.tournament.id } : {}),
		"fantasyPlayers",
	);

	/**
	 * Without a team no task is started. The loader reads the tournament when it runs, so a
	 * tournament set later has no part in that request.
	 */
	override attached() {
		if (this.team) this.players.run(this.team);
	}
}

export default factory(SavedTeamPlayers);

declare global {
	interface HTMLElementTagNameMap {
		"kv-saved-team-players": SavedTeamPlayers;
	}
}
