/*
 * Checks the side and the coordinates chosen for a guide box, with plain numbers for element, box
 * and window.
 */
import { expect, test } from "vitest";
import { placementOf } from "./placement";

const guide = { width: 300, height: 150 };

// With the margin of 15 the box needs 315 by 165. For "above it", 300 - 165 gives top 135, and the
// element's middle, 100 + 100, gives left 200.
test.each([
	["above it", [100, 300, 200, 40], 800, [135, 200, "bottom-left"]],
	["below it", [100, 10, 200, 40], 800, [50, 200, "top-left"]],
	["above, to the left", [1100, 300, 150, 40], 800, [135, 860, "bottom-right"]],
	["below, to the left", [1100, 10, 150, 40], 800, [50, 860, "top-right"]],
	["right of it", [100, 5, 200, 780], 800, [230, 315, "left-bottom"]],
	["left of it", [900, 5, 360, 780], 800, [230, 585, "right-bottom"]],
	[
		"right of it, further down",
		[100, 0, 200, 300],
		400,
		[165, 315, "left-top"],
	],
	[
		"left of it, further down",
		[900, 0, 360, 300],
		400,
		[165, 585, "right-top"],
	],
	["nowhere", [20, 5, 1240, 780], 800, undefined],
] as const)(
	"the guide box stands %s",
	(_, [left, top, width, height], windowHeight, expected) => {
		const view = { width: 1280, height: windowHeight };
		const place = placementOf({ left, top, width, height }, guide, view);
		// Without a place this stays undefined, as "nowhere" expects.
		expect(place && [place.top, place.left, place.name]).toEqual(expected);
	},
);
