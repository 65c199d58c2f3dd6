import { $, type Hook } from "../../lib/template";
import type { Icon } from "./icons";
import css from "./style.css?inline";

/** Puts a copy of the drawing into its place, and a new one when the icon's name has changed. */
class IconWidget implements Hook {
	#isDrawn = false;

	constructor(
		readonly icon: Icon,
		readonly name = "",
	) {}

	hook(place: Element, _name: string, previous?: this) {
		this.#isDrawn = previous?.name === this.name && previous.#isDrawn;
		if (this.#isDrawn) return;
		const { fallback } = this.icon;
		const drawing =
			(this.name && this.icon.getIconByName(this.name)) ||
			(fallback && this.icon.getIconByName(fallback));
		this.#isDrawn = Boolean(drawing);
		place.replaceChildren(...(drawing ? [drawing] : []));
	}
}

export default (icon: Icon) => [
	$("style", {}, [css]),
	$("span", {
		"aria-hidden": "true",
		"*drawing": new IconWidget(icon, icon.name),
	}),
];
