/*
 * Draws the row of sports as buttons, with the host's slot after it. The selector decides order
 * and counts, the template only reads them, and a click goes back to `select`, which may still
 * refuse it.
 */
import { $ } from "../../lib/template";
import type { SportSelector } from "./sport-selector";
import css from "./style.css?inline";

export default (selector: SportSelector) => {
	const { sport, sports, t } = selector;
	return [
		$("style", {}, [css]),
		$("i-scroll", { direction: "horizontal" }, [
			$("nav", { class: "sports", "aria-label": t("sports") }, [
				(selector.sportTypes ?? []).map((item) => {
					// A count of 0 or none leaves the bubble out. A text is truthy and gets one,
					// translated by `label`.
					const count = selector.sportCount(item, sports);
					return $(
						"button",
						{
							key: item,
							type: "button",
							class: {
								plain: true,
								item: true,
								active: item === sport,
								tba: !count,
								allSports: item === "allSports",
							},
							"aria-pressed": String(item === sport),
							"aria-disabled": count === "tba" && "true",
							"(click)": () => selector.select(item),
						},
						[
							$("span", { class: "tile" }, [
								$("kv-icon", { name: `ui--${item}-game` }),
								count
									? $("kv-bubble", { subtle: true }, [
											selector.label(item, sports),
										])
									: null,
							]),
							$("span", { class: "name" }, [t(item)]),
						],
					);
				}),
			]),
		]),
		$("div", { class: "content" }, [$("slot")]),
	];
};
