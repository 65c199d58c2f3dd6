/*
 * Draws the box that scrolls around a slot for the content, and binds it to the scroller. While
 * there is none, as when disabled, the box has no mouse or wheel handling and no tab stop of its
 * own.
 */
import { $ } from "../../lib/template";
import { followMouse, keepInside } from "./mouse";
import type { Scroll } from "./scroll";
import css from "./style.css?inline";

export default (scroll: Scroll) => {
	const { iscroll, stops } = scroll;
	return [
		$("style", {}, [css]),
		stops &&
			$("style", {}, [`::slotted(${stops}) { scroll-snap-align: start }`]),
		$(
			"div",
			{
				class: "scroll-wrapper",
				tabindex: iscroll && !scroll.hasFocusable ? 0 : undefined,
				"(mousedown)": iscroll && ((event) => followMouse(event, iscroll)),
				"(dragstart)": iscroll && keepInside,
				"(wheel)":
					iscroll &&
					scroll.turnsWheel &&
					((event: WheelEvent) => scroll.turn(event)),
			},
			[
				$("div", { class: "scroller" }, [
					$("slot", { "(slotchange)": () => scroll.measure() }),
				]),
			],
		),
	];
};
