import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Book } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import type { Odds } from "../../models/odds";
import { RealMatch } from "../../models/real-match";
import { lineEvents } from "../../services/bookmaking/lines";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import template from "./template";

/**
 * One line on which people bet against one another, as its operators see it: the first orders for and
 * against both of its sides.
 *
 * The property `eventsTypes` holds what its lines may be about.
 *
 * @attr {Book} book
 * @attr {RealMatch} match
 * @attr {Number} rowIndex the number of the line's row in the book
 * @attr {String} event what the lines are about, as it is typed
 * @attr {Boolean} edit shows the fields for event and line
 * @fires eventChanged {book} another one was chosen, which is that of all lines of the book
 * @fires remove:exchange-odds {odds} the line of these is to be removed
 * @fires show:bets {row}
 */
@Component("kv")
@Template(template)
@Translation("pivot_exchange_details")
@Attribute("book", Book)
@Attribute("match", RealMatch)
@Attribute("rowIndex", Number)
@Attribute("event", String)
@Attribute("edit", Boolean)
export class PivotExchangeDetails extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare match: RealMatch | undefined;
	declare rowIndex: number | undefined;
	declare event: string | undefined;
	declare edit: boolean;
	declare fires: {
		eventChanged: { book: Book };
		"remove:exchange-odds": { odds: Odds };
		"show:bets": { row: BookRow };
	};

	eventsTypes: readonly string[] = lineEvents;

	#row: BookRow | undefined;

	/** The host's, or else the one at `rowIndex`. */
	get row(): BookRow | undefined {
		return this.#row ?? this.book?.rows[this.rowIndex ?? 0];
	}
	set row(row: BookRow | undefined) {
		this.#row = row;
		this.render();
	}

	override attached() {
		this.listen(emitter, "books:loaded", () => this.render());
	}
}

export default factory(PivotExchangeDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pivot-exchange-details": PivotExchangeDetails;
	}
}
