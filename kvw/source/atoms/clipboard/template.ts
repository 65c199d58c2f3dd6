/*
 * Wraps the slotted text in a native button, which brings focus and key presses.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";

export default () => [
	$("style", {}, [css]),
	$("button", { type: "button" }, [$("slot")]),
];
