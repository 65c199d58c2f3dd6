import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { Book } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import type { Odds } from "../../models/odds";
import { isByRow } from "../../services/bookmaking/lines";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import css from "./style.css?inline";

const figures = {
	average_odds: "averageOdds",
	total_stake: "totalStake",
	potential_loss: "potentialLoss",
	liability: "liability",
} as const;

/**
 * What the operator has taken for one outcome and stands to lose on it. Only slips with a single bet count.
 *
 * The property `bookIndex` is the outcome's place among the book's odds, or its line's among the rows.
 *
 * @attr {Book} book
 * @attr {Boolean} overodd of a line's two sides only that under it shows
 * @attr {Boolean} underodd only that over it
 */
@Component("kv")
@Template((details: OddDetails) => [
	$("style", {}, [css]),
	details.book &&
		$(
			"dl",
			{},
			details.shown.flatMap((odds, index) =>
				Object.entries(figures).map(([key, field]) => {
					const value = odds?.[field] ?? 0;
					return $("div", { key: `${index} ${key}` }, [
						$("dt", {}, [details.t(key)]),
						$("dd", { class: details.classOf(field, value) }, [
							value.toFixed(2),
						]),
					]);
				}),
			),
		),
])
@Translation("odd-details")
@Attribute("book", Book)
@Attribute("overodd", Boolean)
@Attribute("underodd", Boolean)
export class OddDetails extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare overodd: boolean;
	declare underodd: boolean;

	#index = 0;
	/** What stood there when the host said so: others sort the list anew. */
	#named: Odds | undefined;

	get bookIndex(): number {
		return this.#index;
	}
	set bookIndex(index: number | undefined) {
		this.#index = index ?? 0;
		this.#named = this.book?.odds[this.#index];
		this.render();
	}

	/** The outcomes whose figures show. One that a line lacks has none. */
	get shown(): (Odds | undefined)[] {
		const { book, bookIndex, overodd, underodd } = this;
		if (!book) return [];
		if (!isByRow(book))
			return [this.#named?.book === book ? this.#named : book.odds[bookIndex]];
		const [over, under] = this.orderedOdds(book.rows[bookIndex]);
		if (overodd) return [under];
		return underodd ? [over] : [under, over];
	}

	override get shownRecords() {
		return [this.book, ...this.shown];
	}

	override attached() {
		this.listen(emitter, "books:loaded", () => this.render());
	}

	/** The odds of a row as they are read: over and under, or home, draw and away. */
	orderedOdds(row: BookRow | undefined): (Odds | undefined)[] {
		if (!row) return [];
		const { game, odds } = row;
		// The row itself would make a side that is missing, to be saved with the book.
		if (game === "range" || game === "pivot")
			return [odds.find(({ over }) => over), odds.find(({ over }) => !over)];
		return game === "match" ? [row.home, row.draw, row.away] : odds;
	}

	sign(value: number): "negative" | "positive" {
		return value < 0 ? "negative" : "positive";
	}

	/** Outside of duels a potential loss is one even while it is 0. */
	classOf(figure: string, value: number): "negative" | "positive" {
		const isLoss = figure === "potentialLoss" && this.book?.game !== "duel";
		return isLoss ? "negative" : this.sign(value);
	}
}

export default factory(OddDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-odd-details": OddDetails;
	}
}
