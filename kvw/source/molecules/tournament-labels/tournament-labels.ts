import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { List } from "../../lib/util";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/tooltip/tooltip";
import template from "./template";

/**
 * What sets a tournament apart, as a row of small badges with a word of explanation each.
 *
 * Custom properties: `--tournament-labels-visible` (`none` hides the row of a `cycling_vm`
 * tournament), `--tournament-labels-wrap` (`wrap` lets the row have several lines).
 *
 * @attr {Tournament} tournament
 * @attr {Tournament[]} tournaments those in which the target of a satellite is looked for
 */
@Component("kv")
@Template(template)
@Translation("tournament_labels")
@Attribute("tournament", Tournament)
@Attribute("tournaments", List(Tournament))
export class TournamentLabels extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare tournaments: Tournament[] | undefined;
	declare t: Translate;

	/** The name of the tournament whose seats are won here, as far as it is known. */
	get satelliteTarget(): string | undefined {
		const { tournament, tournaments } = this;
		const id = tournament?.details?.satellite_tournament;
		const listed = tournaments?.find((one) => one.id === id);
		return (listed ?? tournament?.satelliteTarget)?.name;
	}
}

export default factory(TournamentLabels);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-labels": TournamentLabels;
	}
}
