/*
 * Draws a bet slip element for each filled place, after the report of a failed load. The place
 * number is both the element's key and what the callbacks hand back to `replace` and
 * `generateNew`, which store a slip and render again.
 */
import { $, type Child } from "../../lib/template";
import type { BetSlip } from "../../models/bet-slip";
import { taskFailure } from "../../services/loading/task";
import type { MoxleySuggestions } from "./moxley-suggestions";
import css from "./style.css?inline";

/** A press on it is none on the slip's header, which would fold the slip. */
const refresh = (view: MoxleySuggestions, place: number, text?: string) =>
	$(
		"kv-button",
		{
			transparent: !text,
			bordered: Boolean(text),
			"aria-label": view.t("refresh"),
			"(click)": (event) => {
				event.stopPropagation();
				view.generateNew(place);
			},
		},
		[$("kv-icon", { name: "ui--refresh" }), text],
	);

/**
 * With bets, the refresh button is a bare icon in the header. Without any, it moves to the footer
 * with a text and a border, below a notice in the section slot.
 */
function content(
	view: MoxleySuggestions,
	place: number,
	slip: BetSlip,
): Child[] {
	const { t } = view;
	const isEmpty = !slip.bets.length;
	return [
		$(
			"div",
			{
				slot: "header",
				class: "header",
				"(click)": (event) => event.stopPropagation(),
			},
			[
				$("div", { class: "heading" }, [
					$("h3", { class: "title" }, [t("betslip_header")]),
					!isEmpty && refresh(view, place),
				]),
				$("div", { class: "soft" }, [t("betslip_explanation")]),
			],
		),
		isEmpty &&
			$("div", { slot: "section", class: "empty" }, [
				$("kv-icon", { name: "ui--no-tournaments" }),
				t("no_bets"),
			]),
		isEmpty &&
			$("div", { slot: "footer", class: "footer" }, [
				refresh(view, place, t("refresh")),
			]),
	];
}

/**
 * An empty place stays in the list as undefined. Were it filtered out, the slips after it would
 * get other keys, and their callbacks would change the wrong place.
 */
export default (view: MoxleySuggestions) => [
	$("style", {}, [css]),
	taskFailure(view.offer),
	view.betSlips.map(
		(slip, place) =>
			slip &&
			$(
				"kv-bet-slip",
				{
					key: place,
					"[slip]": slip,
					"(slipChanged)": ({ slip }) => view.replace(place, slip ?? undefined),
					"(created:bet-slip)": () => view.generateNew(place),
				},
				content(view, place, slip),
			),
	),
];
