/*
 * Turns the books of the element into sections of prices. `lookOf` decides for each book whether
 * it shows as a match book, as cards or as lines, and `looks` leads to the function that draws it.
 * All three build on `section`, which adds the way to the slip once one of its odds is picked.
 * Nothing is kept here: picks and price moves are read from the element at every drawing.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { enterSlip } from "../../services/shared-slip";
import { handicapText } from "../../services/texts/picks";
import type { Books } from "./books";
import { card } from "./card";
import { bySides, groupByDisplayValue, lookOf } from "./order";
import { price } from "./price";
import css from "./style.css?inline";

/** Much may stand between a price and the slip: this is the short way for those who go by keyboard. */
const wayToSlip = ({ slip, t }: Books): VNode =>
	$(
		"button",
		{
			class: "plain to-slip",
			type: "button",
			"(click)": ({ currentTarget }) => {
				// `section` puts this button directly into its own element, so the parent holds
				// the prices of this book or line. A wrapper around the button would break the
				// search below.
				const section = (currentTarget as Element).parentElement;
				enterSlip(slip, section?.querySelector("[aria-pressed=true]"));
			},
		},
		[t("to_slip")],
	);

/**
 * `odds` are those whose pick brings up the way to the slip, so they should be the ones that
 * `content` shows.
 */
const section = (
	element: Books,
	odds: readonly Odds[],
	key: unknown,
	title: string,
	content: Child,
): VNode =>
	$("section", { key, class: "book" }, [
		$("h4", { class: "section-title" }, [title]),
		content,
		odds.some((one) => element.isPicked(one)) && wayToSlip(element),
	]);

function matchLabel({ match, t }: Books, book: Book, odds: Odds): string {
	const line = odds.displayValue;
	// Comes before the names, because such odds may have a team too: then its name leads, as in
	// "Wexham: Over 2.5 goals".
	if (book.isOverUnder) {
		const text = `${t(odds.over ? "over-header" : "under-header")} ${line} ${t("goals")}`;
		return odds.realTeam ? `${odds.realTeam.name}: ${text}` : text;
	}
	if (odds.draw) return t("draw");
	// Odds without a team go by their place in the book's own list, draws left out: the first
	// belongs to `teams[0]`, the second to `teams[1]`.
	const sides = book.odds.filter((one) => !one.draw);
	const team = odds.realTeam ?? match?.teams[sides.indexOf(odds)];
	const name = team?.name ?? "";
	const isHandicap = book.bookType === "handicap" && line !== undefined;
	return isHandicap ? `${name} ${line}` : name;
}

function matchTitle({ t }: Books, book: Book): string {
	if (book.bookType !== "handicap") return t(book.bookType ?? "", book);
	// Old books have some without a line: there the team has to win.
	return book.value === undefined ? t("match_to_win") : handicapText(t, book);
}

/** What the match itself may bring. */
const matchBook = (element: Books, book: Book): Child =>
	section(
		element,
		book.odds,
		book.id,
		matchTitle(element, book),
		$(
			"div",
			{ class: "prices" },
			bySides(book.sortedOdds(true)).map((odds) =>
				price(element, book, odds, matchLabel(element, book, odds)),
			),
		),
	);

/**
 * A duel on points gives "book.duel.points".
 */
const titleKey = ({ event, game }: Book) => `book.${game}.${event}`;

/** Outcomes of which one keeps the others out. */
const opposed = (
	{ t }: Books,
	all: readonly Odds[],
	draw: (odds: Odds) => Child,
): Child[] =>
	all.flatMap((odds, index) => [
		index > 0 && $("span", { key: `vs ${odds.id}`, class: "vs" }, [t("vs")]),
		draw(odds),
	]);

/** Players against one another. */
const cards = (element: Books, book: Book): Child =>
	section(
		element,
		book.odds,
		book.id,
		element.t(titleKey(book), book),
		$(
			"div",
			{ class: "picks" },
			opposed(element, book.sortedOdds(true, element.player), (odds) =>
				card(element, book, odds),
			),
		),
	);

/**
 * The order of the cases matters: goals outside a match book read "yes" even in a duel, before the
 * player's name is considered.
 */
function lineLabel({ t }: Books, book: Book, odds: Odds): string | undefined {
	const { event, game } = book;
	if (event === "goals" && game !== "match") return t("yes");
	if (game === "duel") return odds.realPlayer?.name;
	if (game === "match") return t(odds.realTeam ? "win" : "draw");
	return t(`duels.${odds.over ? "over" : "under"}`, {
		value: odds.displayValue,
	});
}

/** Whether somebody gets beyond a line, for each line of the book. */
function lines(element: Books, book: Book): Child {
	const { t } = element;
	const isMatch = book.game === "match";
	// Such a book shows only its `over` prices, under a title of its own.
	const isToScore = book.event === "goals" && !isMatch;
	const title = (isMatch && book.bookType) || titleKey(book);
	const all = book.sortedOdds(true, element.player);
	return groupByDisplayValue(all).map(([line, group]) => {
		// Nobody bets that a player doesn't score.
		const shown = isToScore ? group.filter(({ over }) => over) : group;
		// Read from the whole group, which has at least one entry, as `shown` may be empty. `line`
		// is only its text, and reads "undefined" where there is no line.
		const value = group[0]?.displayValue;
		return section(
			element,
			shown,
			`${book.id} ${line}`,
			t(isToScore ? "to_score" : title, { value }),
			$(
				"div",
				{ class: "prices" },
				opposed(element, shown, (odds) =>
					price(element, book, odds, lineLabel(element, book, odds)),
				),
			),
		);
	});
}

const looks = { match: matchBook, cards, lines };

/**
 * Books without a look are dropped at the end. Equal looks compare as 0, so lines, cards, match
 * becomes cards, lines, match and the order within a look stays.
 */
export default (element: Books) => {
	const { books, match, matchBooks, player } = element;
	const shown = books.map((book) => ({
		book,
		look: lookOf(book, match, player, matchBooks),
	}));
	return [
		$("style", {}, [css]),
		// Cards stand ahead of all others.
		shown
			.toSorted((one, other) =>
				one.look === other.look
					? 0
					: Number(other.look === "cards") - Number(one.look === "cards"),
			)
			.map(({ book, look }) => look && looks[look](element, book)),
	];
};
