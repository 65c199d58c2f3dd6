import {
	Attribute,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Book } from "../../../kvw/source/models/betting";
import { Season } from "../../../kvw/source/models/season";
import type { SeasonsPane } from "../../../kvw/source/molecules/seasons-pane/seasons-pane";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { ExchangePage } from "../moxley-exchange/exchange-page";
import template from "./template";

/** A book of the exchange with all its prices, and the others of its kind. */
@Page("/moxley-details-exchange/:season/:book")
@Template(template)
@Translation("moxley_exchange_details")
@Attribute("season", Season)
@Attribute("book", Book)
export class MoxleyDetailsExchangePage extends ExchangePage {
	declare book: Book | undefined;

	get hasBooks(): boolean {
		return Boolean(this.season && this.book && this.round);
	}

	/**
	 * Another league leads to its own page, which the books see to. This one stays with the league of its
	 * book, or Back would look for the book in the other.
	 */
	choose(pane: SeasonsPane, season?: Season) {
		if (this.hasBooks) pane.season = this.season;
		else this.season = season;
	}
}

export default factory(MoxleyDetailsExchangePage);
