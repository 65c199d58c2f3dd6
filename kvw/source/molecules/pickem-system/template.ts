/*
 * Draws the strip as a row of buttons inside a scroller, between two slots. Scroll ends, keys and
 * presses go back to the component, whose state then decides which cell is current, which is the
 * limit and which one Tab reaches.
 */
import { $, type VNode } from "../../lib/template";
import type { PickemSystem } from "./pickem-system";
import css from "./style.css?inline";

/**
 * With 6 as `points` and 9 as `limitPoint`, 6 is current and 9 is pressed. Only the entrance has
 * tabindex 0; arrows reach the others.
 */
const cell = (
	{ entrance, limitPoint, points }: PickemSystem,
	value: number,
	select: (event: Event) => void,
): VNode =>
	$(
		"button",
		{
			key: value,
			class: {
				plain: true,
				current: value === points,
				active: value === limitPoint,
			},
			type: "button",
			value,
			tabindex: value === entrance ? 0 : -1,
			"aria-pressed": String(value === limitPoint),
			"(click)": select,
		},
		[value],
	);

export default (strip: PickemSystem) => {
	const select = (event: Event) =>
		strip.selectPoint(event.currentTarget as Element);
	return [
		$("style", {}, [css]),
		$("slot", { name: "left" }),
		$(
			"i-scroll",
			{
				direction: "horizontal",
				native: strip.isNative,
				"(scrollEnd)": () => strip.scrollEnd(),
				"(keydown)": (event) => strip.onKey(event),
			},
			[
				$("span", { class: "end" }),
				strip.pointsList.map((value) => cell(strip, value, select)),
				$("span", { class: "end" }),
			],
		),
		$("span", { class: "pointer" }),
		$("slot", { name: "right" }),
	];
};
