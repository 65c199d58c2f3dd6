import { $ } from "../../lib/template";
import type { Tooltip } from "./index";
import css from "./style.css?inline";

export default ({ text }: Tooltip) => [
	$("style", {}, [css]),
	$("div", { class: "tooltip", role: "tooltip" }, [
		text,
		$("span", { class: "arrow" }),
	]),
	$("slot"),
];
