/*
 * Draws the rail and its thumbs, and hands each place to the style sheet as a fraction from 0 to 1
 * in a custom property. Pointer and key events go back to the slider with the thumb they began on.
 */
import { $, type VNode } from "../../lib/template";
import type { Slider, Thumb } from "./slider";
import css from "./style.css?inline";

export default (slider: Slider) => {
	const { limits, single } = slider;
	// `which` is also the index in `slider.value`. A single value has only thumb 1, and its rail
	// is filled from 0.
	const thumb = (which: Thumb): VNode =>
		$("div", {
			class: "thumb",
			"data-side": which ? "right" : "left",
			style: { "--_at": slider.ratio(which) },
			role: "slider",
			tabindex: 0,
			"aria-label": slider.ariaLabel || slider.title || undefined,
			"aria-valuemin": limits.min,
			"aria-valuemax": limits.max,
			"aria-valuenow": slider.value[which],
			"(pointerdown)": (event) => slider.startDrag(event, which),
			"(keydown)": (event) => slider.onKey(event, which),
		});
	return [
		$("style", {}, [css]),
		$("div", {
			class: "rail",
			style: {
				"--_from": single ? 0 : slider.ratio(0),
				"--_to": slider.ratio(1),
			},
		}),
		!single && thumb(0),
		thumb(1),
	];
};
