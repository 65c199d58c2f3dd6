import "../../atoms/icons/icons";
import { $, type Child, type VNode } from "../../lib/template";
import screen from "./screen";

interface Folding {
	isOpen: boolean;
	toggle: () => unknown;
	/** What people have to know of a card that is closed. */
	note?: Child;
}

/**
 * A card of somebody's account. On phones and tablets its head folds it; on other screens it is always
 * open. `look/folding-card.css` dresses it. Who draws it follows the screen's size.
 */
export function foldingCard(
	title: string,
	{ isOpen, note, toggle }: Folding,
	body: () => readonly Child[],
): VNode {
	const canFold = screen.isDevice;
	return $("section", { class: "card" }, [
		$("h2", { class: "title" }, [
			canFold
				? $(
						"button",
						{
							type: "button",
							class: "plain head",
							"aria-expanded": String(isOpen),
							"(click)": toggle,
						},
						[
							title,
							!isOpen && note,
							$("kv-icon", { name: isOpen ? "ui--collapse" : "ui--expand" }),
						],
					)
				: $("span", { class: "head" }, [title]),
		]),
		(isOpen || !canFold) && $("div", { class: "body" }, body()),
	]);
}
