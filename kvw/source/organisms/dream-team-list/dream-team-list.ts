import { Attribute, Component, factory, Template } from "../../lib/component";
import type { DreamTeamPlayer } from "../../models/dream-team-player";
import { MatchCollection } from "../../models/match-collection";
import modal from "../../services/overlays/modal";
import playerProfileModal from "../../services/player-profile-modal";
import { Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/table/table";
import dreamTeamField from "../dream-team-field/dream-team-field";
import { DreamTeamView } from "../dream-team-field/view";
import template from "./template";

/**
 * The best team of a round as a table, which leads to the players' profiles and to the team on the
 * field. It shows the round that it had when it came into the page: a host gives each its own.
 *
 * @attr {MatchCollection} matchCollection
 * @attr {String} gameType whose formation the team has
 */
@Component("kv")
@Template(template)
@Translation("gameweek_dream_teams")
@Attribute("matchCollection", MatchCollection)
@Attribute("gameType", String)
export class DreamTeamList extends DreamTeamView {
	readonly columns = [
		"position",
		"player_name",
		"team_name",
		"points",
	] as const;

	get players(): readonly DreamTeamPlayer[] {
		const place = ({ positionIndex }: DreamTeamPlayer) =>
			positionIndex ?? Number.MAX_VALUE;
		return (this.best?.dreamTeam ?? []).toSorted((a, b) => place(a) - place(b));
	}

	showPlayer({ name, realPlayerId, season }: DreamTeamPlayer) {
		playerProfileModal({
			player: realPlayerId,
			playerName: name,
			season: season?.id,
		});
	}

	showField() {
		const { gameType, matchCollection, t } = this;
		modal(dreamTeamField({ matchCollection, gameType }), {
			header: t("gameweek_dream_team"),
		});
	}
}

export default factory(DreamTeamList);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dream-team-list": DreamTeamList;
	}
}
