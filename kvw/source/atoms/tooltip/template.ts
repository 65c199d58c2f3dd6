/*
 * Draws the slot for the explained thing and, while the host has a `place`, a box of that position
 * and size with the bubble in it.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { Tooltip } from "./tooltip";

function bubble({ place, text }: Tooltip) {
	if (!place) return null;
	const { height, left, top, width } = place;
	// A manual popover stays until code hides or removes it.
	return $(
		"div",
		{
			class: "place",
			popover: "manual",
			style: {
				left: `${left}px`,
				top: `${top}px`,
				width: `${width}px`,
				height: `${height}px`,
			},
		},
		[
			$("div", { class: "tooltip", role: "tooltip" }, [
				text,
				$("span", { class: "arrow" }),
			]),
		],
	);
}

export default (tooltip: Tooltip) => [
	$("style", {}, [css]),
	bubble(tooltip),
	$("slot"),
];
