import { $ } from "../../lib/template";
import type { Accordion } from "./accordion";
import css from "./style.css?inline";

export default (accordion: Accordion) => {
	const { open } = accordion;
	const toggle = () => {
		accordion.open = !open;
	};
	return [
		$("style", {}, [css]),
		$("div", { class: { box: true, open } }, [
			$("header", { id: "header", "(click)": toggle }, [
				// The header may hold buttons of its own, so it can't be one itself.
				$("button", {
					class: "visually-hidden",
					type: "button",
					"aria-expanded": String(open),
					"aria-labelledby": "header",
				}),
				$("slot", { name: "header" }),
			]),
			$("section", { inert: !open }, [$("slot")]),
		]),
	];
};
