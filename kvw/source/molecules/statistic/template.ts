/*
 * Lays out the card: a header, the share of entries that won, the returns, and the two sums. Until
 * the host delivers `stats` the figures are left out, but both canvases are there from the first
 * rendering, because the charts are drawn on them before any data comes. Whether the returns are
 * wide changes classes, buttons and the figure, not the canvas.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { whole } from "../../models/rounding";
import type { Statistic } from "./statistic";
import css from "./style.css?inline";

const explained = (card: Statistic, key: string): VNode =>
	$("span", { class: "name" }, [
		card.t(key),
		$("kv-tooltip", { text: card.t(`${key}_tooltip`) }, [
			$("kv-icon", { name: "ui--question_circle" }),
		]),
	]);

/**
 * Tests for undefined and not for truth, so that a sum of 0 is still shown.
 */
const amount = (card: Statistic, key: string, sum?: number) =>
	$("section", { class: ["money", key] }, [
		$("span", { class: "name" }, [card.t(key)]),
		sum !== undefined && $("span", { class: "amount" }, [card.money(sum)]),
	]);

const returns = (card: Statistic, figure: Child) => {
	const { expandRoi: isWide, t } = card;
	// The keys "back" and "full" tell the two buttons apart, as just one of them is there at a
	// time.
	const toggle = (properties: object, content: Child[]) =>
		$(
			"button",
			{
				type: "button",
				class: "plain toggle",
				"(click)": () => card.expandRoiToggle(),
				...properties,
			},
			content,
		);
	return $("section", { class: "roi" }, [
		$("div", { class: "head" }, [
			isWide &&
				toggle({ key: "back", "aria-label": t("back") }, [
					$("kv-icon", { name: "ui--arrow" }),
				]),
			explained(card, "roi"),
			!isWide &&
				toggle({ key: "full" }, [
					t("view_full"),
					$("kv-icon", { name: "ui--arrow_right" }),
				]),
		]),
		!isWide && figure,
		$("div", { class: "scroller" }, [
			$("div", { class: "chart" }, [
				$("canvas", { role: "img", "aria-label": t("roi") }),
			]),
		]),
	]);
};

export default (card: Statistic) => {
	const { expandRoi, roiTotal, stats, t } = card;
	// Takes a percentage, so the share is multiplied first: 0.456 becomes 45.6 and reads "46%". 0
	// is shown, undefined is not.
	const figure = (value?: number) =>
		value !== undefined && $("span", { class: "amount" }, [`${whole(value)}%`]);
	return [
		$("style", {}, [css]),
		$("div", { class: ["statistic", { wide: expandRoi }] }, [
			$("header", {}, [
				$("kv-icon", { name: "ui--chart" }),
				$("span", { class: "summary" }, [t("summary")]),
				$("span", { class: "played" }, [
					t("tournaments"),
					stats && $("b", {}, [` ${stats.tournamentsCount}`]),
				]),
			]),
			$("section", { class: "itm" }, [
				$("div", { class: "head" }, [explained(card, "itm")]),
				figure(stats && stats.itm * 100),
				$("div", { class: "chart" }, [
					$("canvas", { role: "img", "aria-label": t("itm") }),
				]),
			]),
			returns(card, figure(roiTotal)),
			amount(card, "buy_ins", stats?.totalBuyIn),
			amount(card, "payouts", stats?.totalPayout),
		]),
	];
};
