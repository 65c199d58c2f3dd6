import { $, type VNode } from "../../lib/template";
import type { Pagination } from "./pagination";
import css from "./style.css?inline";

export default (pager: Pagination) => {
	const { border, current = 0, hideBounds, t } = pager;
	const style = $("style", {}, [css]);
	if (pager.totalPages < 2) return [style];

	const arrow = (
		name: string,
		icon: string,
		step: number,
		isIdle: boolean,
	): VNode =>
		$(
			"button",
			{
				type: "button",
				class: [
					"plain",
					isIdle && (pager.darkBackground ? "disabled_dark" : "disabled"),
				],
				"aria-label": t(name),
				"aria-disabled": String(isIdle),
				"(click)": () => pager.changePage((pager.current ?? 0) + step),
			},
			[$("kv-icon", { name: icon })],
		);

	const isFirst = !current;
	const isLast = pager.isLastPage(current);
	return [
		style,
		$("nav", { class: border && `border-${border}` }, [
			!hideBounds &&
				arrow(
					"first",
					"ui--double_arrow_left",
					Number.NEGATIVE_INFINITY,
					isFirst,
				),
			arrow("previous", "ui--arrow_left", -1, isFirst),
			$("span", { class: "page" }, [
				`${t("page")} ${current + 1}/${pager.totalPages}`,
			]),
			arrow("next", "ui--arrow_right", 1, isLast),
			!hideBounds &&
				arrow(
					"last",
					"ui--double_arrow_right",
					Number.POSITIVE_INFINITY,
					isLast,
				),
		]),
	];
};
