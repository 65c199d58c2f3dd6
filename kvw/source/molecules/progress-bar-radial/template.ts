import { $ } from "../../lib/template";
import type { ProgressBarRadial } from "./progress-bar-radial";
import css from "./style.css?inline";

/** A circle of the radius 100, drawn against the clock. */
const circle =
	"M200 100C200 44.772 155.228 0 100 0S0 44.772 0 100s44.772 100 100 100 100-44.772 100-100z";

/** Its length, rounded up, so that a whole dash leaves no gap. */
const length = 629;

export default ({ modified, percent, progresText }: ProgressBarRadial) => {
	const share = percent || 0;
	return [
		$("style", {}, [css]),
		modified
			? $("kv-icon", { class: "ring default-col", name: "ui--loader" })
			: $("kv-icon", {
					class: "ring default colored",
					name: "ui--loader-overlap",
				}),
		// What is left to go covers the coloured ring.
		$(
			"svg",
			{ class: "overlap", viewBox: "-10 -10 220 220", "aria-hidden": "true" },
			[
				$("path", {
					class: "kv-progress-bar-radial",
					d: circle,
					style: { "stroke-dashoffset": (share * length) / 100 },
				}),
			],
		),
		$("div", { class: "text" }, [
			modified
				? [$("strong", {}, [`${Math.round(share)}%`]), $("slot")]
				: progresText,
		]),
	];
};
