/*
 * Draws one book for its operators, either to read or, when the element is editable, with fields
 * and tools. The default export picks the layout: a player's book with lines goes to `lines`, row
 * by row, and the rest to `outcomes`, one entry for each outcome. Exchange books hand their prices
 * to components of their own or to `ladder`. Clicks call methods of the element, which save or
 * delete and then redraw, while typed values go through `type` and the field helpers. Titles and
 * names are built by `titleOf`, `subjectOf` and `nameOf`, which also label the tools.
 */
import { $, type Child } from "../../lib/template";
import type { Book as BookRecord } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import type { Odds } from "../../models/odds";
import { ladder } from "../../molecules/duel-exchange-details/ladder";
import {
	eventField,
	lineName,
	numberField,
	priceField,
	tool,
} from "../../services/bookmaking/fields";
import {
	canBeTraded,
	hasBets,
	hasLines,
	isAboutPlayer,
	isByRow,
	rowsOf,
	teamOf,
} from "../../services/bookmaking/lines";
import { readLine } from "../../services/bookmaking/read-line";
import { eventOf, lineOf, type } from "../../services/bookmaking/typed";
import { handicapText } from "../../services/texts/picks";
import type { Book } from "./book";
import css from "./style.css?inline";

// --- head -----------------------------------------------------------------------------------

function titleOf({ t }: Book, book: BookRecord): string {
	// The order of the cases matters: a player's lines are tested first, because such a book may
	// be an over/under as well and would otherwise get that title.
	const { bookType, game, id, isExchange, odds, value } = book;
	if (hasLines(book) && isAboutPlayer(book)) {
		if (id > 0) return t("range");
		return isExchange ? "Book exchange" : "Book";
	}
	if (book.isOverUnder) {
		// The number goes into the title only if every outcome lies at the book's value. With a
		// value of 2.5 and both sides at 2.5 it is named; with another line at 3.5 the general
		// title is used.
		const hasOneLine = odds.every(({ displayValue }) => displayValue === value);
		return hasOneLine
			? t("over_under_x_amount", { goals: value })
			: t("@books.over_under_x_amount");
	}
	if (bookType === "handicap") return handicapText(t, book);
	// A book that has no type is titled as a duel, unless it is about a match.
	return t(game === "match" ? "@books.match_to_win" : (bookType ?? "duel"));
}

/** What the book is about, and whom. */
export function subjectOf(element: Book, book: BookRecord): string {
	// Outcomes without a player, such as a team's, add nothing.
	const players = book.odds.flatMap(({ realPlayer }) => realPlayer ?? []);
	// The over and the under of a line belong to the same player, so the set keeps his name from
	// being read out twice. It compares records, not names.
	const names = [...new Set(players)].map(({ allNames }) => allNames);
	return [titleOf(element, book), ...names].join(", ");
}

/**
 * What is offered depends on whether the server has the book. A stored one can be copied to an
 * exchange book or switched on and off; a new one with lines can still change its own kind in
 * place. The bin disappears as soon as there are bets. Each label carries the subject, since
 * several books on a page would otherwise have buttons that sound alike.
 */
function tools(element: Book, book: BookRecord): Child {
	const { t } = element;
	const subject = subjectOf(element, book);
	const { disabled, id, isExchange } = book;
	const isSaved = id > 0;
	return [
		isSaved &&
			!isExchange &&
			canBeTraded(book) &&
			$(
				"kv-button",
				{
					class: "small",
					transparent: true,
					bordered: true,
					"(click)": () => element.convertToExchangeBook(book),
				},
				["Convert to Exchange bet"],
			),
		!isSaved &&
			hasLines(book) &&
			$(
				"kv-button",
				{
					class: "small",
					transparent: true,
					bordered: true,
					"(click)": () => element.bookExchangeToggle(book),
				},
				[t(isExchange ? "create_sportbook" : "create_exchange_book")],
			),
		isSaved &&
			tool(
				disabled ? "ui--visibility" : "ui--eye-off",
				`${t(disabled ? "enable" : "disable")}: ${subject}`,
				() => element.toggleBook(book),
			),
		!hasBets(book) &&
			tool("ui--trash", `${t("remove")}: ${subject}`, () =>
				element.removeBook(book),
			),
	];
}

// --- lines of a player ----------------------------------------------------------------------

/** Those that are there: the row itself would make a missing one. */
const sidesOf = ({ odds }: BookRow) => ({
	over: odds.find(({ over }) => over),
	under: odds.find(({ over }) => !over),
});

/**
 * A book that goes by rows is looked up by the row's number plus a side, any other by the
 * outcome's position in `book.odds`. So an over in row 2 passes index 2 with `underodd` true and
 * `overodd` false.
 */
const figures = (book: BookRecord, odds: Odds) =>
	isByRow(book)
		? $("kv-odd-details", {
				book,
				"[bookIndex]": odds.row || 0,
				// Each names the other side.
				underodd: Boolean(odds.over),
				overodd: !odds.over,
			})
		: $("kv-odd-details", { book, "[bookIndex]": book.odds.indexOf(odds) });

/**
 * A missing price is shown as 0.00.
 */
const shownPrice = (odds: Odds) =>
	$("kv-bubble", { positive: true }, [(odds.odds || 0).toFixed(2)]);

function lineFields(
	element: Book,
	book: BookRecord,
	row: BookRow,
	index: number,
): Child {
	const { t } = element;
	// Either side may be missing, and its price field is then left out rather than created.
	const { over, under } = sidesOf(row);
	// The first outcome speaks for the row: its id tells whether the row is stored, and its
	// `disable` decides the icon and label of the switch. `updateRowState` reads the same outcome,
	// so label and effect agree.
	const [first] = row.odds;
	if (!first) return undefined;
	// One bet on either side is enough to keep the line from being removed here. The last line has
	// no bin either: the book as a whole is removed from the head.
	const isFree = !row.odds.some(({ bets }) => bets.length);
	const event = t(`${eventOf(book)}`);
	const who = lineName(t, first, index);
	const whose = `${event}, ${who}`;
	return [
		eventField(t, book, () => element.render(), undefined, who),
		under && priceField(t("under"), under, whose),
		numberField(
			event,
			lineOf(first),
			(value) => {
				// Both sides share one line, so the number is typed into each: 2.5 must hold for
				// the over and the under, or the row would fall apart into two lines.
				for (const odds of row.odds) type(odds, { value });
			},
			{ whose: who },
		),
		over && priceField(t("over"), over, whose),
		first.id > 0 &&
			tool(
				first.disable ? "ui--visibility" : "ui--eye-off",
				`${t(first.disable ? "enable" : "disable")}: ${whose}`,
				() => element.updateRowState(row),
			),
		isFree &&
			rowsOf(book).length > 1 &&
			tool("ui--trash", `${t("remove")}: ${whose}`, () =>
				element.removeRow(book, row),
			),
	];
}

/**
 * The reading view of a row: its line with a button for the details, then each side with price and
 * figures. An empty row draws nothing.
 */
function line(element: Book, book: BookRecord, row: BookRow): Child {
	const { t } = element;
	const [first] = row.odds;
	if (!first) return undefined;
	const { over, under } = sidesOf(row);
	// Who bets on goals bets that there are some.
	const sides = [over, book.event !== "goals" && under].filter(
		(side) => !!side,
	);
	return [
		$("div", { class: "what" }, [
			$("strong", {}, [`${t(`${book.event}`)} ${first.displayValue}`]),
			$(
				"kv-button",
				{
					class: "small",
					transparent: true,
					bordered: true,
					"(click)": () => element.showDetails(book, row),
				},
				[t("see_details")],
			),
		]),
		sides.map((odds) =>
			$("div", { class: "outcome", key: odds.id }, [
				$("span", { class: "name" }, [t(odds === over ? "over" : "under")]),
				shownPrice(odds),
				figures(book, odds),
			]),
		),
	];
}

/**
 * Exchange rows are left to their own component, which gets the row's index and whether it may be
 * edited. Other rows switch between fields and plain text, and when edited they also get what
 * `readLine` makes of their first outcome. Lines can be added only while the book is new, that is,
 * while its id is negative.
 */
function lines(element: Book, book: BookRecord): Child {
	const { isEditable, match, t } = element;
	return [
		book.rows.map((row, index) =>
			book.isExchange
				? $("kv-pivot-exchange-details", {
						class: "line",
						key: index,
						book,
						match,
						rowIndex: index,
						event: eventOf(book),
						edit: isEditable,
					})
				: $("div", { class: ["line", { fields: isEditable }], key: index }, [
						isEditable
							? lineFields(element, book, row as BookRow, index)
							: line(element, book, row as BookRow),
						isEditable && row?.odds[0] && readLine(element.t, row.odds[0]),
					]),
		),
		book.id < 0 &&
			$(
				"kv-button",
				{
					class: "small add",
					secondary: true,
					"(click)": () => element.addPivotOdds(book),
				},
				[t("add")],
			),
	];
}

// --- outcomes of a match or a duel ----------------------------------------------------------

/** Home, draw, away; the others in the order of all lists of prices. */
function outcomesOf(book: BookRecord): readonly Odds[] {
	// Only a match has a fixed order, and in it a missing home, draw or away is skipped without
	// leaving a gap.
	if (book.game !== "match") return [...book.sortedOdds(true)];
	const { away, home } = book;
	const draw = book.odds.find((odds) => odds.draw);
	return [home, draw, away].filter((odds) => odds !== undefined);
}

function nameOf({ t }: Book, book: BookRecord, odds: Odds): string {
	const { displayValue, draw, over, realPlayer, realTeam } = odds;
	// A draw is settled before any name is looked up, because it can carry a player, too, and
	// would be shown under his name.
	if (draw) return realPlayer ? "Draw" : t("draw");
	const name = realPlayer?.allNames ?? realTeam?.name ?? "";
	// Without a player or team the line stands alone, as for the goals of a whole match; with one,
	// the name and a colon go before it.
	if (book.isOverUnder) {
		const line = `${t(over ? "over-both" : "under-both")} ${displayValue}`;
		return name ? `${name}: ${line}` : line;
	}
	// The value is compared with undefined, so a handicap of 0 is still written out.
	return book.bookType === "handicap" && displayValue !== undefined
		? `${name} ${t("handicap-value", { handicap: displayValue })}`
		: name;
}

/**
 * The draw comes first here as well, or a draw that carries a player would get a shirt and a
 * button. A team's picture has an empty alternative text because its name stands beside it; a
 * player's is a button that opens his details, so it is labelled with his name.
 */
function picture(element: Book, odds: Odds, name: string): Child {
	const { draw, realPlayer } = odds;
	const team = teamOf(odds);
	if (draw) return $("kv-icon", { name: "ui--cross" });
	if (!realPlayer) return team && $("img", { src: team.icon, alt: "" });
	return $(
		"button",
		{
			class: "plain",
			type: "button",
			"aria-label": `${element.t("info")}: ${name}`,
			"(click)": () => element.showFantasyPlayer(odds),
		},
		[$("img", { src: team?.shirt, alt: "" })],
	);
}

/**
 * The price has three forms: a ladder in an exchange book, a field while editing, and a bubble
 * otherwise. Figures appear once the book is stored. The cross is offered for players without
 * bets, even in a duel of two; `removeOdds` then refuses, because a duel needs both.
 */
function outcome(element: Book, book: BookRecord, odds: Odds): Child {
	const { isEditable, t } = element;
	const { realMatch, realPlayer, stats } = odds;
	const name = nameOf(element, book, odds);
	const start = realMatch?.startTime?.format("DD/MM/YYYY HH:mm") ?? "";
	return $("div", { class: "outcome", key: odds.id }, [
		$("span", { class: "picture" }, [picture(element, odds, name)]),
		$("div", { class: "name" }, [
			$("strong", {}, [name]),
			realPlayer &&
				$("span", { class: "soft" }, [
					stats?.position && `${t(stats.positionKey())} `,
					realMatch && `(GW ${realMatch.gameweek} - ${start})`,
				]),
		]),
		book.isExchange
			? ladder(element, odds)
			: [
					isEditable
						? priceField(t("price"), odds, `${titleOf(element, book)}, ${name}`)
						: shownPrice(odds),
					book.id > 0 && figures(book, odds),
				],
		realPlayer &&
			isEditable &&
			!odds.bets.length &&
			tool("ui--cross", `${t("remove")}: ${name}`, () =>
				element.removeOdds(book, odds),
			),
	]);
}

function outcomes(element: Book, book: BookRecord): Child {
	const { isEditable, match, t } = element;
	// The details are opened for a row, so the first one stands for the whole book; without a row
	// there is no button.
	const [row] = rowsOf(book);
	// A player's exchange book is drawn whole by its own component, so nothing below applies to
	// it.
	if (book.isExchange && isAboutPlayer(book))
		return $("kv-duel-exchange-details", { book, match, edit: isEditable });
	return [
		outcomesOf(book).map((odds) => outcome(element, book, odds)),
		!isEditable &&
			isAboutPlayer(book) &&
			row &&
			$(
				"kv-button",
				{
					class: "small add",
					transparent: true,
					bordered: true,
					"(click)": () => element.showDetails(book, row),
				},
				[t("see_details")],
			),
	];
}

/**
 * Without a book, or with one that has no outcomes, only the style is drawn. The section listens
 * for events from the components inside it: a removed exchange outcome goes through `removeOdds`,
 * like the cross does, and a changed event or value redraws the element, so that titles and labels
 * derived from it keep up with the typing.
 */
export default (element: Book) => {
	const { book, isEditable } = element;
	return [
		$("style", {}, [css]),
		book &&
			book.odds.length > 0 &&
			$(
				"section",
				{
					class: { card: true, off: book.disabled },
					"(remove:exchange-odds)": ({ odds }) =>
						element.removeOdds(book, odds),
					"(show:bets)": ({ row }) => element.showDetails(book, row),
					"(eventChanged)": () => element.render(),
					"(valueChanged)": () => element.render(),
				},
				[
					$("header", {}, [
						$("h4", { class: "section-title" }, [titleOf(element, book)]),
						isEditable && tools(element, book),
					]),
					hasLines(book) && isAboutPlayer(book)
						? lines(element, book)
						: outcomes(element, book),
				],
			),
	];
};
