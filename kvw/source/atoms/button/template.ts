/*
 * Draws the button as an anchor around its optional spinner and its content, and hands clicks to
 * onClick().
 */
import { $ } from "../../lib/template";
import type { Button } from "./button";
import css from "./style.css?inline";

export default (button: Button) => [
	$("style", {}, [css]),
	$(
		"a",
		{
			class: "button",
			href: button.href,
			target: button.target || undefined,
			"(click)": (event) => button.onClick(event),
		},
		[button.loading && $("kv-loader"), $("slot")],
	),
];
