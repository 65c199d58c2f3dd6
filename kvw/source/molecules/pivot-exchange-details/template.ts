/*
 * Draws one line of a book with a section for each of its sides, where `ladder` shows the orders.
 * With `edit` the line has fields, otherwise its name and a button to its bets. Fields write into
 * the odds themselves, and their `valueChanged` makes the component render again.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import {
	eventField,
	lineName,
	numberField,
	tool,
} from "../../services/bookmaking/fields";
import { hasBets } from "../../services/bookmaking/lines";
import { readLine } from "../../services/bookmaking/read-line";
import { lineOf, type } from "../../services/bookmaking/typed";
import { ladder } from "../duel-exchange-details/ladder";
import type { PivotExchangeDetails } from "./pivot-exchange-details";
import css from "./style.css?inline";

function fields(
	details: PivotExchangeDetails,
	book: Book,
	row: BookRow,
): Child {
	const { t } = details;
	// The first side speaks for the whole line: its name, its number and the odds sent when it is
	// removed.
	const [odds] = row.odds;
	if (!odds) return undefined;
	const whose = lineName(t, odds, details.rowIndex ?? 0);
	// The cross is there only as long as the book has no bets.
	return [
		eventField(
			t,
			book,
			() => details.emit("eventChanged", { book }),
			details.eventsTypes,
			whose,
		),
		numberField(
			t("@book.line"),
			lineOf(odds),
			(value) => {
				// Both sides are about the same line, so a typed number goes to each; one alone
				// would tear them apart.
				for (const side of row.odds) type(side, { value });
			},
			{ whose },
		),
		!hasBets(book) &&
			tool("ui--cross", `${t("@book.remove")}: ${whose}`, () =>
				details.emit("remove:exchange-odds", { odds }),
			),
	];
}

export default (details: PivotExchangeDetails) => {
	const { book, edit, event, row, t } = details;
	// Until the book, its row and the row's first odds are there, only the style is drawn.
	const [odds] = row?.odds ?? [];
	return [
		$("style", {}, [css]),
		book &&
			row &&
			odds && [
				$("div", { class: "line", "(valueChanged)": () => details.render() }, [
					edit
						? fields(details, book, row)
						: [
								$("strong", {}, [
									`${t(`@book.${event}`)} ${odds.displayValue}`,
								]),
								$(
									"kv-button",
									{
										class: "small",
										transparent: true,
										bordered: true,
										"(click)": () => details.emit("show:bets", { row }),
									},
									[t("see_details")],
								),
							],
					edit && readLine(t, odds),
				]),
				row.odds.map((side) =>
					$("section", { class: "outcome", key: side.id }, [
						$("h4", { class: "section-title" }, [
							t(side.over ? "@book.over" : "@book.under"),
						]),
						ladder(details, side),
					]),
				),
			],
	];
};
