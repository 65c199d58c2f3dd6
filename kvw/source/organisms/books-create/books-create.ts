import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Assertion } from "../../models/assertion";
import type { AssertionGroup } from "../../models/assertion-group";
import { Book } from "../../models/book";
import { Odds } from "../../models/odds";
import { faultOfNew, markPoorPrices } from "../../services/bookmaking/checks";
import { saveBook } from "../../services/bookmaking/save-book";
import { failureKey } from "../../services/network/failure";
import { closeDialog } from "../../services/overlays/modal";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../assertions-create/assertions-create";
import template from "./template";

/**
 * Where operators write a book of any kind: a group of statements with a price for each. It begins anew at
 * each visit, and closes the dialog that it stands in once the book is stored.
 *
 * @attr {String} sport
 * @attr {Book} book a new one at each visit
 * @fires saved:book {book}
 */
@Component("kv")
@Template(template)
@Translation("assertion_create")
@Attribute("sport", String)
@Attribute("book", Book)
export class BooksCreate extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare book: Book | undefined;
	declare fires: { "saved:book": { book: Book } };

	isSaving = false;
	/** Why the last save was refused. */
	fault: string | undefined;

	readonly #prices = new Map<Assertion, Odds>();

	get assertions(): readonly Assertion[] {
		return this.book?.assertionGroup?.assertions ?? [];
	}

	override attached() {
		this.#prices.clear();
		this.isSaving = false;
		this.fault = undefined;
		this.book = Book.create();
	}

	/** The prices of statements that are gone go with them. */
	setGroup({ group }: { group?: AssertionGroup | undefined }) {
		if (!this.book || !group) return;
		this.book.assertionGroup = group;
		for (const [assertion, odds] of this.#prices) {
			if (this.assertions.includes(assertion)) continue;
			odds.remove();
			this.#prices.delete(assertion);
		}
		this.render();
	}

	oddsFor(assertion: Assertion): Odds {
		const known = this.#prices.get(assertion);
		if (known) return known;
		const odds = Odds.create({ bookId: this.book?.id, row: 0 });
		odds.assertion = assertion;
		this.#prices.set(assertion, odds);
		return odds;
	}

	async save() {
		const { book } = this;
		if (!book || this.isSaving) return;
		for (const assertion of this.assertions) {
			const { round, rounds } = assertion;
			Object.assign(this.oddsFor(assertion), { round, rounds });
		}
		const editor = this.shadowRoot?.querySelector("kv-assertions-create");
		const faults = [editor?.moved.size && "moved_line", faultOfNew(book)];
		// Who saves again has seen what became of them.
		editor?.moved.clear();
		this.fault = faults
			.flatMap((fault) => (fault ? this.t(`@book.${fault}`) : []))
			.join(" ");
		if (faults.includes("invalid_odds")) markPoorPrices([book]);
		this.render();
		if (this.fault) return announce(this.fault, true);
		this.isSaving = true;
		this.render();
		try {
			const saved = await saveBook(book);
			// It stays locked: the dialog takes a moment to close.
			this.emit("saved:book", { book: saved });
			closeDialog(this, { book: saved });
		} catch (error) {
			const text = this.t(failureKey(error), {}, "");
			notify(text || (await failureText(error)), {
				level: "danger",
				timeout: A_WHILE,
				about: error,
			});
			this.isSaving = false;
			this.render();
		}
	}
}

export default factory(BooksCreate);

declare global {
	interface HTMLElementTagNameMap {
		"kv-books-create": BooksCreate;
	}
}
