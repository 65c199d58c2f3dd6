/*
 * Keeps the button in the tree at all times; the class `invisible` follows `isVisible`, and a
 * click calls `scrollUp`.
 */
import { $ } from "../../lib/template";
import type { ScrollButton } from "./scroll-button";
import css from "./style.css?inline";

export default (button: ScrollButton) => [
	$("style", {}, [css]),
	$(
		"button",
		{
			type: "button",
			class: { plain: true, invisible: !button.isVisible },
			"(click)": () => button.scrollUp(),
		},
		[button.t("back_to_top"), $("kv-icon", { name: "ui--arrow_top" })],
	),
];
