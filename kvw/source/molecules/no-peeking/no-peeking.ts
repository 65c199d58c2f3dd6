import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * Stands where a team would that may not be seen: until the round begins, or for good when its
 * tournament is private.
 *
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team
 * @attr {Boolean} forbidden-private
 */
@Component("kv")
@Template(template)
@Translation("field")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("forbidden-private", Boolean)
export class NoPeeking extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare forbiddenPrivate: boolean;

	/** Whether there is another team in each round; a forecast is told as a whole. */
	get isMultiGW(): boolean {
		const { gameweeks = [], type } = this.tournament ?? {};
		return gameweeks.length > 1 && type !== "prediction";
	}
}

export default factory(NoPeeking);

declare global {
	interface HTMLElementTagNameMap {
		"kv-no-peeking": NoPeeking;
	}
}
