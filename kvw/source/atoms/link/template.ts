/*
 * Draws a link as a native anchor around the slotted content, whose clicks go to `onClick`.
 */
import { $ } from "../../lib/template";
import type { Link } from "./link";
import css from "./style.css?inline";

export default (link: Link) => [
	$("style", {}, [css]),
	$(
		"a",
		{
			href: link.href,
			target: link.target,
			label: link.label,
			"(click)": (event) => link.onClick(event),
		},
		[$("slot")],
	),
];
