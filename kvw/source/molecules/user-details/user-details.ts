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
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/col/col";
import "../../atoms/icons/icons";
import "../../atoms/table/table";
import template from "./template";

/**
 * Who has bet on the outcomes of a line or a duel. It stands in a dialog, whose opener names it.
 *
 * The property `row` is the row of the book whose outcomes are shown.
 *
 * @attr {Book} book
 * @attr {RealMatch} match
 */
@Component("kv")
@Template(template)
@Translation("user_details")
@Attribute("book", Book)
@Attribute("match", RealMatch)
export class UserDetails extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare match: RealMatch | undefined;
	row?: BookRow;

	/** The outcome whose bets are listed. */
	selected: Odds | undefined;

	override attached() {
		this.listen(emitter, "books:loaded", () => this.render());
		this.showBets();
	}

	/** Lists the bets on an outcome, told by its place in the row or by itself. */
	showBets(index = 0, odds = this.row?.odds[index]) {
		this.selected = odds;
		this.render();
	}
}

export default factory(UserDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-user-details": UserDetails;
	}
}
