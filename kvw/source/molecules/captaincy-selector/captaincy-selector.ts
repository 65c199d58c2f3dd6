import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { RealPlayer } from "../../models/real-player";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/select/select";
import template from "./template";

/** Where nobody is captain, the host gives something without an id. */
const known = ((id: string) =>
	Number(id)
		? FantasyPlayer.instance(id)
		: undefined) as unknown as typeof FantasyPlayer;

/**
 * Chooses captain and vice captain among those on the field. It only tells the choice: the host gives
 * the captaincies, and says who has them.
 *
 * @attr {FantasyPlayerCollection} collection the line-up
 * @attr {Tournament} tournament says how many captains there are
 * @attr {FantasyPlayer} captain
 * @attr {FantasyPlayer} vcaptain
 * @fires captainy:captain {id} the player who is to be captain
 * @fires captainy:vcaptain {id} the same for the vice captain
 */
@Component("kv")
@Template(template)
@Translation("captaincy_selector")
@Attribute("collection", FantasyPlayerCollection)
@Attribute("tournament", Tournament)
@Attribute("captain", known)
@Attribute("vcaptain", known)
export class CaptaincySelector extends ComponentElement {
	declare t: Translate;
	declare collection: FantasyPlayerCollection | undefined;
	declare tournament: Tournament | undefined;
	declare captain: FantasyPlayer | undefined;
	declare vcaptain: FantasyPlayer | undefined;
	declare fires: {
		"captainy:captain": { id: string };
		"captainy:vcaptain": { id: string };
	};

	/** The line-up from the goalkeeper to the front. */
	get sortedFantasyPlayers(): readonly FantasyPlayer[] {
		return (this.collection?.fantasyPlayers ?? []).toSorted(
			(a, b) => RealPlayer.positionIndex(a) - RealPlayer.positionIndex(b),
		);
	}

	changeSelected(id: string, position: "captain" | "vcaptain") {
		this[position] = FantasyPlayer.instance(id);
		this.emit(`captainy:${position}`, { id });
		this.render();
	}
}

export default factory(CaptaincySelector);

declare global {
	interface HTMLElementTagNameMap {
		"kv-captaincy-selector": CaptaincySelector;
	}
}
