/*
 * Shows single steps of the guided tour, each standing still in a frame of its own. `guide` takes
 * the fields of a step and the class for its place, and returns a function that builds box and
 * frame anew on each call.
 */
import create from "../../kvw/source/molecules/guide/guide";
import type { Control } from "../control";

/** In a frame, since the tour would lay it over the page. */
const guide = (fields: object, place: string) => () => {
	const frame = document.createElement("div");
	// `position: relative` makes the frame the reference for the absolute box; without it the box
	// would be placed against some ancestor.
	frame.style.cssText = "position: relative; height: 230px; max-width: 360px";
	// The fields come last, so an example could replace the count of 17.
	const box = create({ stepCount: 17, ...fields });
	box.className = place;
	// For "center" the spread of `false` adds nothing, so no inline `top` or `left` competes with
	// the class.
	Object.assign(box.style, {
		position: "absolute",
		opacity: "1",
		...(place !== "center" && { top: "50px", left: "40px" }),
	});
	frame.append(box);
	return frame;
};

export default {
	title: "Guided tour",
	examples: {
		Welcome: guide(
			{
				titleStep: "title_0",
				message: "message_0",
				icon: "tours--trophy",
				buttons: [{ href: "next", title: "start" }],
			},
			"center",
		),
		"Below an element": guide(
			{ titleStep: "title_6", message: "message_6", stepNumber: 6 },
			"top-left",
		),
		"Left of one, which is to be pressed": guide(
			{
				titleStep: "title_2",
				message: "message_2",
				stepNumber: 2,
				buttons: [{ href: "prev", transparent: true }],
			},
			"right-top",
		),
		Farewell: guide(
			{
				titleStep: "title_12",
				message: "message_12",
				icon: "tours--man",
				stepNumber: 16,
				buttons: [
					{ href: "prev", transparent: true },
					{ href: "#", title: "go_to_end" },
				],
			},
			"center",
		),
	},
} satisfies Control;
