import "../../atoms/button/button";
import "../../atoms/icons/icons";
import { $, type VNode } from "../../lib/template";
import type { Translate } from "../texts/translation";

interface Filtered {
	t: Translate;
	searched: string;
	isFiltered: boolean;
	clearFilter(): void;
}

/** Why a history is empty, with the way out when it is due to its filter. */
export function nothing(list: Filtered): VNode {
	const { isFiltered, searched, t } = list;
	const reason = isFiltered ? "nothing_fits" : "do_not_have_teams";
	return $("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--list" }),
		$("h3", {}, [t(searched ? "no_results" : reason)]),
		isFiltered &&
			$("kv-button", { bordered: true, "(click)": () => list.clearFilter() }, [
				t("clear_filter"),
			]),
	]);
}
