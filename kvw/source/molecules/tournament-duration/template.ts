/*
 * Draws the badge with the length of a tournament and its rounds, and the number of matches as a
 * button that hands its click to `showMatches`. The tooltip around them tells the same three
 * values in words.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { TournamentDuration } from "./tournament-duration";

export default (duration: TournamentDuration) => {
	const { t, tournament } = duration;
	const style = $("style", {}, [css]);
	if (!tournament) return [style];
	// Only exactly one gameweek gives "S". Unknown gameweeks count as 0 and give "M".
	const size = tournament.gameweeks?.length ?? 0;
	const gw = tournament.gameweekBadge ?? "";
	const count = tournament.matchCollection?.matchCount ?? 0;
	return [
		style,
		$(
			"kv-tooltip",
			{ text: t("@tooltip.tournament_duration", { size, gw, count }) },
			[
				$("div", { class: "duration" }, [
					$("span", { class: "size" }, [size === 1 ? "S" : "M"]),
					$("span", { class: "rounds" }, [gw]),
				]),
				$(
					"button",
					{
						class: "plain count",
						type: "button",
						"aria-label": `${t("fixtures")}: ${count}`,
						"(click)": (event) => duration.showMatches(event),
					},
					[count],
				),
			],
		),
	];
};
