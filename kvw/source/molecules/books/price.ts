import { $, type Child, type VNode } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { Books } from "./books";

const arrows = { up: "▴", down: "▾" };

const isClosed = (book: Book, odds: Odds) =>
	Boolean(book.disabled || odds.disable);

/** The state of a price, as class names. */
export const statesOf = (element: Books, book: Book, odds: Odds) => ({
	selected: element.isPicked(odds),
	moved: !isClosed(book, odds) && Boolean(element.moves.of(odds)),
});

/** What the button that picks a price has, whatever it looks like. */
export function picking(element: Books, book: Book, odds: Odds) {
	const isPicked = element.isPicked(odds);
	return {
		type: "button",
		// One that was closed after it was picked can be taken back.
		disabled: isClosed(book, odds) && !isPicked,
		"aria-pressed": String(isPicked),
		"(click)": () => element.addTo(book, odds),
	};
}

export function figure(element: Books, book: Book, odds: Odds): Child {
	if (isClosed(book, odds)) return $("kv-icon", { name: "ui--lock" });
	const move = element.moves.of(odds);
	return [
		odds.odds.toFixed(2),
		move && $("span", { class: "arrow", "aria-hidden": true }, [arrows[move]]),
	];
}

/** A price to pick. One that is closed keeps its place. */
export const price = (
	element: Books,
	book: Book,
	odds: Odds,
	label: string | undefined,
): VNode =>
	$(
		"button",
		{
			key: odds.id,
			class: ["plain price", statesOf(element, book, odds)],
			...picking(element, book, odds),
		},
		[
			$("span", { class: "label" }, [label]),
			$("span", { class: "value" }, [figure(element, book, odds)]),
		],
	);
