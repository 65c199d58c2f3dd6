/*
 * Draws the handle and both sides from `value`: 0 or none chooses the left side, another number
 * the right. One label is enough to keep `bare` off.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { Switch } from "./switch";

export default ({ left, right, value }: Switch) => [
	$("style", {}, [css]),
	$("div", { class: { switch: true, on: value, bare: !left && !right } }, [
		$("span", { class: "handle" }),
		$("span", { class: { side: true, chosen: !value } }, [left]),
		$("span", { class: { side: true, chosen: value } }, [right]),
	]),
];
