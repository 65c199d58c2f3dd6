import { $ } from "../../lib/template";
import type { Toggle } from "./index";
import css from "./style.css?inline";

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
