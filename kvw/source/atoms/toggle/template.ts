/*
 * Draws the mark and the slotted label from the state alone. Keys and ARIA state are handled on
 * the host element, so nothing here listens.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { Toggle } from "./toggle";

export default ({ checked, disabled, isRadio }: Toggle) => [
	$("style", {}, [css]),
	$(
		"span",
		{
			class: { toggle: true, radio: isRadio, checked, disabled },
		},
		[$("kv-icon", { name: "ui--tick" }), $("span", { class: "dot" })],
	),
	$("span", { class: "label" }, [$("slot")]),
];
