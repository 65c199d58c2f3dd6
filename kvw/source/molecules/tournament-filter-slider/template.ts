/*
 * Draws the title, the slider and the two bounds below it, and passes what the slider reports on
 * to the element.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { TournamentFilterSlider } from "./tournament-filter-slider";

export default (slider: TournamentFilterSlider) => {
	const { max = 0, min, name = "", t, value } = slider;
	// With a `max` of 10 the value [2, 10] reads "2" and "10+".
	const [low, high = 0] = value;
	return [
		$("style", {}, [css]),
		$("header", {}, [t(name)]),
		$("kv-slider", {
			min,
			max,
			step: 1,
			"aria-label": t(name),
			"[value]": value,
			"(valueChanged)": (event) => {
				// The element fires a `valueChanged` of its own, so the slider's must not get out
				// as well.
				event.stopPropagation();
				// A copy is a new array, which the setter needs to notice a change.
				slider.value = [...event.value];
			},
			"(update:slider)": () => slider.updated(),
		}),
		$("div", { class: "counter" }, [
			$("span", {}, [low]),
			$("span", { class: { more: high >= max } }, [
				high >= max ? `${high}+` : high,
			]),
		]),
	];
};
