/*
 * Draws a chip as a box around its slotted label and hands the box the checked and disabled state.
 */
import { $ } from "../../lib/template";
import type { Chip } from "./chip";
import css from "./style.css?inline";

export default ({ checked, disabled }: Chip) => [
	$("style", {}, [css]),
	$("div", { class: "chip", checked, disabled }, [
		$("div", { class: "chip-label" }, [$("slot")]),
	]),
];
