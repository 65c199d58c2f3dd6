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
import { Season } from "../../models/season";
import { type BookKind, kindOf, rowsOf } from "../../services/bookmaking/lines";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/tabs/tabs";
import "../book/book";
import css from "./style.css?inline";

const kinds: readonly BookKind[] = ["not_exchange", "exchange"];

/**
 * Some books of a match as their operators write them, those of either kind behind a tab of their own.
 * A new book brings its tab to the front.
 *
 * The property `books` holds them.
 *
 * @attr {RealMatch} match
 * @attr {Season} season
 * @attr {Number} round the one that is being edited; with another one the first tab is in front again
 * @attr {String} group "match" when these are about the match itself: they keep their tab when others change it
 * @attr {Boolean} editMode
 */
@Component("kv")
@Template((list: EditedBooks) => {
	const { books, editMode, kind, match, round, season, shown, t } = list;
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
				$("kv-book", {
					key: book.id,
					book,
					match,
					round,
					currentGameweek: season?.currentRound,
					editMode,
				}),
			),
		),
	];
})
@Translation("books")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("group", String)
@Attribute("editMode", Boolean)
export class EditedBooks extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare group: string | undefined;
	declare editMode: boolean;

	#books: readonly Book[] = [];
	#chosen: BookKind | undefined;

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
	get kind(): BookKind | undefined {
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

	override attached() {
		this.listen(emitter, "books:change-order", ({ order }) => {
			if (this.group !== "match") this.show(order);
		});
	}

	/** The keyboard goes on at the first book that can be written. */
	override focus(options?: FocusOptions) {
		const books = [...(this.shadowRoot?.querySelectorAll("kv-book") ?? [])];
		const place = books.find(({ isEditable }) => isEditable) ?? books[0];
		place?.focus(options);
	}

	roundChange() {
		this.#chosen = undefined;
	}

	show(kind: BookKind) {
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
