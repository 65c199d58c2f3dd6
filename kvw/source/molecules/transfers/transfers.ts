import {
	Attribute,
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import type { GameweekTransfer } from "../../models/gameweek-transfer";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import loadTeam from "../../services/load-team";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The transfers that an entry has made for a round: who went, who came, and what it cost.
 *
 * @attr {Gameweek} gameweek
 * @attr {String} context where the list stands; it is the same everywhere
 */
@Component("kv")
@Template(template)
@Translation("transfers")
@Attribute("gameweek", Gameweek)
@Attributes("context")
export class Transfers extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare context: string | undefined;

	gameweekTransfers?: readonly GameweekTransfer[] | undefined;
	seasons?: readonly Season[] | undefined;
	tournament?: Tournament | undefined;

	override attached() {
		this.#load();
	}

	gameweekChange() {
		// Those of another entry must not stay, should this load fail.
		this.gameweekTransfers = undefined;
		this.#load();
	}

	#load() {
		const { gameweek } = this;
		if (gameweek?.fantasyTeamId)
			this.update(loadTeam({ gameweek, context: "show" }));
	}
}

export default factory(Transfers);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transfers": Transfers;
	}
}
