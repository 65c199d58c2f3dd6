/*
 * Renders the books once the task `exchange` has its answer, in one of two ways: with `filter` the
 * chosen book above the others of its game, otherwise groups under headings. Either way the same
 * properties go down to `kv-exchange-book`. The grouping and the choice of the others are left to
 * methods of the list.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import { show } from "../../services/loading/task";
import type { MoxleyExchanges } from "./moxley-exchanges";
import css from "./style.css?inline";

/**
 * The key ties an element to its book when the list is rendered again in another order.
 */
const shown = (list: MoxleyExchanges, book: Book): Child =>
	$("kv-exchange-book", {
		key: book,
		book,
		match: list.matchOf(book),
		season: list.season,
		round: list.round,
		balance: list.balance,
		short: list.short,
	});

const nothing = ({ t }: MoxleyExchanges): Child =>
	$("div", { class: "empty card" }, [
		$("kv-icon", { name: "ui--search" }),
		$("p", {}, [t("nothing")]),
	]);

/** The chosen book, and its like. */
function chosen(list: MoxleyExchanges, books: readonly Book[]): Child {
	const { book, t } = list;
	const others = list.othersOf(books);
	// The chosen book must be in the answer as the same instance. Otherwise the empty message
	// takes its place, and others of its game may still follow below.
	return [
		book && books.includes(book)
			? $("div", { class: { chosen: true, selected: list.isMarked } }, [
					$("kv-exchange-book", {
						book,
						match: list.matchOf(book),
						season: list.season,
						round: list.round,
						balance: list.balance,
						short: list.short,
					}),
				])
			: nothing(list),
		others.length > 0 && $("h2", { class: "title" }, [t("other-books")]),
		others.map((other) => shown(list, other)),
	];
}

function group(list: MoxleyExchanges, name: string, books: Book[]): Child {
	// Text keys hold no blanks: a heading "a b c" is looked up as "abc". Without a text there is
	// no tooltip.
	const key = name.replaceAll(" ", "");
	const text = list.t(`@tooltip.moxley_labels.${key}_info`, {}, "");
	return $("section", { key: name, class: "group" }, [
		$("h2", { class: "title name" }, [
			$("span", {}, [name]),
			text &&
				$("kv-tooltip", { text, role: "img", "aria-label": text }, [
					$("kv-icon", { name: "ui--question" }),
				]),
		]),
		books.map((book) => shown(list, book)),
	]);
}

function all(list: MoxleyExchanges, books: readonly Book[]): Child {
	// Without a round there is not even the empty message, which is kept for a round that has no
	// books.
	if (!list.round) return undefined;
	if (!books.length) return nothing(list);
	return list.groupsOf(books).map(([name, some]) => group(list, name, some));
}

export default (list: MoxleyExchanges) => {
	const { exchange, filter, short, t } = list;
	// Without a chosen book the headings are an empty list, which joins to an empty text, and the
	// title is left out.
	const heading = short ? t("exchange_bets") : list.headings.join(" vs ");
	return [
		$("style", {}, [css]),
		heading && $("h2", { class: "title heading" }, [heading]),
		show(exchange, ({ books }) =>
			filter ? chosen(list, books) : all(list, books),
		),
	];
};
