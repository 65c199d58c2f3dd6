import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../tournament-labels/tournament-labels";
import "../tournament-progress/tournament-progress";
import template from "./template";

/**
 * The short header of a tournament: how far it has come, its name, its seasons and its badges.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("tournament_info")
@Attribute("tournament", Tournament)
export class TournamentInfoSmall extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare t: Translate;

	override attached() {
		const { tournament } = this;
		if (tournament && tournament.id > 0) this.update(tournament.load());
	}
}

export default factory(TournamentInfoSmall);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-info-small": TournamentInfoSmall;
	}
}
