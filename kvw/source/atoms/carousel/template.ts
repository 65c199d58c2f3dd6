/*
 * Draws the carousel: the scroller around the slot, two arrows and the page indicators. Presses
 * call `step` or `changePage`, which move the scroller and render again; `scrollEnd` renders too,
 * so that the marks also follow a swipe.
 */
import { $, type VNode } from "../../lib/template";
import type { Carousel } from "./carousel";
import css from "./style.css?inline";

export default (carousel: Carousel) => {
	// The scroller is only found once the element is attached. Until then there are no pages: no
	// indicators, and the arrows are idle.
	const { pages = [], t } = carousel;
	// `aria-disabled` only tells of the missing page; the button still takes clicks and passes
	// them to `step`.
	const arrow = (name: "left" | "right", label: string, step: number): VNode =>
		$(
			"button",
			{
				type: "button",
				class: ["plain arrow", name],
				"aria-label": t(label),
				"aria-disabled": String(!carousel.canStep(step)),
				"(click)": () => carousel.step(step),
			},
			[$("kv-icon", { name: `ui--${name}` })],
		);
	return [
		$("style", {}, [css]),
		$(
			"i-scroll",
			{
				direction: "carousel",
				snap: "true",
				"(scrollEnd)": () => carousel.render(),
			},
			[$("slot")],
		),
		$("div", { class: ["arrows", pages.length < 2 && "idle"] }, [
			arrow("left", "previous", -1),
			arrow("right", "next", 1),
		]),
		!carousel.disabled &&
			$(
				"div",
				{ class: "indicators" },
				// The last page has none.
				pages.slice(0, -1).map((page, index) => {
					// `index` counts from 0 for `changePage`, whereas the label and the number
					// shown count from 1.
					const isActive = carousel.isActivePage(page);
					return $(
						"button",
						{
							type: "button",
							class: ["plain indicator", isActive && "active"],
							"aria-current": isActive ? "true" : undefined,
							"aria-label": t("page", { page: index + 1 }),
							"(click)": () => carousel.changePage(index),
						},
						[$("span", {}, [index + 1])],
					);
				}),
			),
	];
};
