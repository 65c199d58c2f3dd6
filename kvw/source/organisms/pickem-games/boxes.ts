import { $, type VNode } from "../../lib/template";

/** A row's outcomes as boxes, of which so many have a tick. */
export const boxes = (ticks: number, count = 3): VNode =>
	$(
		"span",
		{ class: "boxes", "aria-hidden": "true" },
		Array.from({ length: count }, (_, index) =>
			$("span", { class: "box" }, [
				index < ticks && $("kv-icon", { name: "ui--tick" }),
			]),
		),
	);
