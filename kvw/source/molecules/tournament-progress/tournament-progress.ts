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
import "../progress-bar-radial/progress-bar-radial";
import template from "./template";

/**
 * A round badge with a tournament's season, how far the tournament has come, and when the next
 * thing happens. It shows the moment it is drawn at.
 *
 * Custom properties: `--tournament-progress-width`, `--tournament-progress-height` (80 px),
 * `--tournament-progress-bar-width`, `--tournament-progress-bar-height` (70 px),
 * `--progress-status-color`, `--progress-info-color`.
 *
 * @attr {Tournament} tournament
 * @attr {Boolean} modified the ring shows the percentage
 */
@Component("kv")
@Template(template)
@Translation("tournament_progress")
@Attribute("tournament", Tournament)
@Attribute("modified", Boolean)
export class TournamentProgress extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare modified: boolean;
	declare t: Translate;
}

export default factory(TournamentProgress);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-progress": TournamentProgress;
	}
}
