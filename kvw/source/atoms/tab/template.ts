/*
 * Puts the label in an `a` element either way. Without `href` that is no link and takes no focus,
 * so the tab itself acts as the button.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { Tab } from "./tab";

export default (tab: Tab) => {
	const { href, isCurrent } = tab;
	return [
		$("style", {}, [css]),
		$(
			"a",
			{
				class: { tab: true, active: isCurrent },
				href,
				"aria-current": href && isCurrent && "page",
				"(click)": (event) => href && tab.navigate(href, event),
			},
			[$("slot")],
		),
	];
};
