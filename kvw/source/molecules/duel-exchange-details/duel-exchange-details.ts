import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * A duel on which people bet against one another, as its operators see it: the first orders for and
 * against each player. What is to be removed is the host's business.
 *
 * @attr {Book} book
 * @attr {RealMatch} match
 * @attr {Boolean} edit shows what removes players
 * @fires remove:exchange-odds {odds}
 * @fires show:real-player {realPlayer, season}
 */
@Component("kv")
@Template(template)
@Translation("duel_exchange_details")
@Attribute("book", Book)
@Attribute("match", RealMatch)
@Attribute("edit", Boolean)
export class DuelExchangeDetails extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare match: RealMatch | undefined;
	declare edit: boolean;
	declare fires: {
		"remove:exchange-odds": { odds: Odds };
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
		};
	};

	/** The draw stands second; beside three players it stands last. */
	get outcomes(): Odds[] {
		const odds = this.book?.odds ?? [];
		const players = odds.filter(({ draw }) => !draw);
		const draws = odds.filter(({ draw }) => draw);
		return players.toSpliced(
			players.length > 2 ? players.length : 1,
			0,
			...draws,
		);
	}

	override attached() {
		this.listen(emitter, "books:loaded", () => this.render());
	}

	showFantasyPlayer({ realMatch, realPlayer }: Odds) {
		if (realPlayer)
			this.emit("show:real-player", { realPlayer, season: realMatch?.season });
	}
}

export default factory(DuelExchangeDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-duel-exchange-details": DuelExchangeDetails;
	}
}
