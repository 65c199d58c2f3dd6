import { $ } from "../../lib/template";
import type { Popover } from "./popover";
import css from "./style.css?inline";

export default ({ state }: Popover) => [
	$("style", {}, [css]),
	$("div", { id: "wrapper", class: { open: state === "opened" } }, [$("slot")]),
];
