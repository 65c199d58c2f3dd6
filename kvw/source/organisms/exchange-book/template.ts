/*
 * Draws an exchange book as a card of headed blocks, with one order form for each outcome. The
 * book's game picks the layout: match and duel make a single block, pivot and range make one for
 * each row, and any other game draws no lines. Without a book that is on the exchange, only the
 * stylesheet is drawn.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { taskFailure } from "../../services/loading/task";
import type { ExchangeBook } from "./exchange-book";
import css from "./style.css?inline";

const heads = ({ exchangeTypes, t }: ExchangeBook): Child =>
	$(
		"div",
		{ class: "heads" },
		exchangeTypes.map((side) =>
			$("kv-tooltip", { text: t(`@tooltip.moxley_labels.${side}_info`) }, [
				$("span", { class: "section-title head" }, [t(`${side}-short-header`)]),
			]),
		),
	);

const block = (
	element: ExchangeBook,
	book: Book,
	odds: readonly Odds[],
	title: Child,
): Child => [
	$("header", {}, [$("h3", { class: "heading" }, [title]), heads(element)]),
	odds.map((odd) =>
		$("kv-create-odds-exchange", {
			key: odd,
			odd,
			match: element.match,
			season: element.season,
			short: element.short,
			balance: element.balance,
			"[book]": book,
		}),
	),
];

function content(element: ExchangeBook, book: Book): Child {
	switch (book.game) {
		case "match":
		case "duel":
			// sortOdds moves the draw within book.odds itself, so the model's array changes.
			// Drawing again leaves the order as it is: of two contestants and a draw, the draw
			// goes to index 1 each time.
			return block(
				element,
				book,
				element.sortOdds(book.odds),
				element.teams.join(" vs "),
			);
		case "pivot":
		case "range":
			return book.rows.map((row) => {
				// The heading comes from the first odds of a row, so a row without them draws
				// nothing.
				const [first] = row?.odds ?? [];
				if (!row || !first) return undefined;
				return block(element, book, row.odds, [
					$("b", {}, [first.realPlayer?.allNames]),
					" ",
					element.t("line", {
						value: first.displayValue,
						event: element.t(`@books.${book.event}`),
					}),
				]);
			});
		default:
			return undefined;
	}
}

export default (element: ExchangeBook) => {
	const { book, orders } = element;
	return [
		$("style", {}, [css]),
		book?.isExchange &&
			$("section", { class: "card" }, [
				content(element, book),
				book.disabled &&
					$("p", { class: "closed", role: "status" }, [element.t("closed")]),
				taskFailure(orders),
			]),
	];
};
