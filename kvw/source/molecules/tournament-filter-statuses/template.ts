/*
 * Draws the choice of tournaments as a sentence around a select, whose changes go to the element's
 * `choose`.
 */
import { $ } from "../../lib/template";
import { groups } from "../../services/tournaments/tournament-statuses";
import css from "./style.css?inline";
import type { TournamentFilterStatuses } from "./tournament-filter-statuses";

export default (select: TournamentFilterStatuses) => {
	const { isAll, selected, status, t } = select;
	// Nothing is chosen until the element is attached, and nothing is drawn before that.
	if (!selected) return [];
	return [
		$("style", {}, [css]),
		$("span", {}, [t("show")]),
		$(
			"kv-select",
			{
				noblank: true,
				"[value]": isAll ? "all" : status,
				"aria-label": t("show"),
				"(change)": (event) => select.choose(event.value),
			},
			["all", ...groups].map((group) =>
				$("option", { key: group, value: group }, [t(group)]),
			),
		),
		$("span", { class: "noun" }, [t("tournaments")]),
	];
};
