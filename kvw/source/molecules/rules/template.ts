/*
 * Lists a tournament's rules with icon and text; until a season is known, only the heading stands.
 */
import { $ } from "../../lib/template";
import type { Rules } from "./rules";
import css from "./style.css?inline";

export default ({ rules, t, tournament }: Rules) => {
	const season = tournament?.seasons?.[0];
	// The budget's text needs a price formatted by the season; other texts draw on the tournament
	// itself.
	const dataOf = (rule: string) =>
		rule === "budgetLimit"
			? { budget: season?.formatPrice(tournament?.budget) }
			: tournament;
	return [
		$("style", {}, [css]),
		$("h3", { class: "section-title header" }, [t("header")]),
		season &&
			$(
				"ul",
				{},
				rules.map(({ full, icon }) =>
					$("li", { key: full }, [
						$("kv-icon", { name: `rules--${icon.replaceAll("/", "")}` }),
						$("span", {}, [t(full, dataOf(full))]),
					]),
				),
			),
	];
};
