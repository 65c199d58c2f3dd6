import { $, type Child, type VNode } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { isSecond } from "../../services/page/double-click";
import { isClosed } from "../../services/still-offered";
import type { Books } from "./books";

const arrows = { up: "▴", down: "▾" };

/** The state of a price, as class names. */
export const statesOf = (element: Books, odds: Odds) => ({
	selected: element.isPicked(odds),
	moved: !isClosed(odds) && Boolean(element.moves.of(odds)),
});

/** What the button that picks a price has, whatever it looks like. */
export function picking(element: Books, book: Book, odds: Odds) {
	const isPicked = element.isPicked(odds);
	return {
		type: "button",
		// One that was closed after it was picked can be taken back.
		disabled: isClosed(odds) && !isPicked,
		"aria-pressed": String(isPicked),
		"(click)": (event: MouseEvent) =>
			isSecond(event) || element.addTo(book, odds),
	};
}

export function figure(element: Books, odds: Odds): Child {
	if (isClosed(odds)) return $("kv-icon", { name: "ui--lock" });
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
			class: ["plain price", statesOf(element, odds)],
			...picking(element, book, odds),
		},
		[
			$("span", { class: "label" }, [label]),
			$("span", { class: "value" }, [figure(element, odds)]),
		],
	);
