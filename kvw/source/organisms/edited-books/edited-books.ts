import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import type { Book } from "../../models/book";
import { RealMatch } from "../../models/real-match";
import { rowsOf } from "../../services/bookmaking/lines";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/tabs/tabs";
import "../book/book";
import css from "./style.css?inline";

/** Who sets the prices: the operator, or those who bet against one another. */
const kinds = ["not_exchange", "exchange"] as const;
type Kind = (typeof kinds)[number];

const kindOf = ({ isExchange }: Book): Kind =>
	isExchange ? "exchange" : "not_exchange";

/**
 * Some books of a match as their operators write them, those of either kind behind a tab of their own.
 * A new book brings its tab to the front.
 *
 * The property `books` holds them.
 *
 * @attr {RealMatch} match
 * @attr {Boolean} edit-mode
 */
@Component("kv")
@Template((list: EditedBooks) => {
	const { books, editMode, kind, match, shown, t } = list;
	const offered = kinds.filter((one) => books.some((it) => kindOf(it) === one));
	return [
		$("style", {}, [css]),
		$(
			"kv-tabs",
			{ secondary: true },
			offered.map((one) => {
				const rows = books
					.filter((book) => kindOf(book) === one)
					.flatMap(rowsOf);
				return $(
					"kv-tab",
					{ key: one, active: one === kind, "(click)": () => list.show(one) },
					[`${t(`sort_${one}`)} (${rows.length})`],
				);
			}),
		),
		$(
			"div",
			{ class: "books", "(bookChanged)": ({ book }) => list.follow(book) },
			shown.map((book) =>
				$("kv-book", { key: book.id, book, match, editMode }),
			),
		),
	];
})
@Translation("books")
@Attribute("match", RealMatch)
@Attribute("edit-mode", Boolean)
export class EditedBooks extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare editMode: boolean;

	#books: readonly Book[] = [];
	#chosen: Kind | undefined;

	get books(): readonly Book[] {
		return this.#books;
	}
	set books(books: readonly Book[] | undefined) {
		const before = this.#books;
		this.#books = books ?? [];
		const added = this.#books.find((book) => !before.includes(book));
		if (added && before.length) this.#chosen = kindOf(added);
		this.render();
	}

	/** The tab in front; one without books has gone. */
	get kind(): Kind | undefined {
		const offered = this.books.map(kindOf);
		return (
			kinds.find((kind) => kind === this.#chosen && offered.includes(kind)) ??
			kinds.find((kind) => offered.includes(kind))
		);
	}

	/** The books of that tab, which are saved together. */
	get shown(): Book[] {
		return this.books.filter((book) => kindOf(book) === this.kind);
	}

	show(kind: Kind) {
		this.#chosen = kind;
		this.render();
	}

	/** A book that has changed its kind stays in sight. */
	follow(book: Book | undefined) {
		if (book) this.show(kindOf(book));
	}
}

export default factory(EditedBooks);

declare global {
	interface HTMLElementTagNameMap {
		"kv-edited-books": EditedBooks;
	}
}
