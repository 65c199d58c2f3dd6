import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * Where a tournament stands, as a word in a colour of its own.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("tournament_statuses")
@Attribute("tournament", Tournament)
export class TournamentStatus extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare t: Translate;
}

export default factory(TournamentStatus);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-status": TournamentStatus;
	}
}
