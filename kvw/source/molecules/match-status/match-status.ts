import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import "../../services/live/live-updates";
import webSocket from "../../services/live/web-socket";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * One real match in a list: two sides with the time or the score between them, or the name and the
 * day of a race, a stage or a golf round. It follows the match, but joins no room: what holds the
 * list does.
 *
 * The class `active` marks the chosen match, `disabled` one that can't be chosen.
 *
 * Custom properties: `--match-flex-direction`, `--match-status-hover-color`,
 * `--match-status-name-display`, `--match-status-time-color`, `--display-status-horses` with "none"
 * for a race without its number, and the colours of the status dots, `--match-status-pending`,
 * `-live`, `-paused`, `-ended`, `-confirmed`, `-cancelled`.
 *
 * @attr {RealMatch} match
 * @attr {Boolean} standalone the card loads its match itself
 */
@Component("kv")
@Template(template)
@Translation("results")
@Attribute("match", RealMatch)
@Attribute("standalone", Boolean)
export class MatchStatus extends ComponentElement {
	declare match: RealMatch | undefined;
	declare standalone: boolean;
	declare t: Translate;

	override attached() {
		this.changed();
		this.listen(webSocket, "matches:live", ({ realMatches = [] }) => {
			if (realMatches.length > 0) this.render();
		});
	}

	override changed() {
		if (this.standalone && this.match) this.update(this.match.load());
	}
}

export default factory(MatchStatus);

declare global {
	interface HTMLElementTagNameMap {
		"kv-match-status": MatchStatus;
	}
}
