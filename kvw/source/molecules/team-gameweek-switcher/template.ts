/*
 * Draws a bar with the shown round in the middle and, where there are several gameweeks, a button
 * on either side. All it shows is read from the element it is given, and a press calls that
 * element's `previous` or `next`, so nothing is remembered here between two drawings.
 */
import { $, type VNode } from "../../lib/template";
import css from "./style.css?inline";
import type { TeamGameweekSwitcher } from "./team-gameweek-switcher";

const roundText = (bar: TeamGameweekSwitcher, round: number, label = false) =>
	$("span", { class: ["round", bar.optionStyle(round)] }, [
		$("span", { class: "marker" }),
		bar.formatRound(round, label),
	]);

/**
 * Without a `pastGw` or `futureGw` the round is 0 and the button is still drawn, with whatever
 * style and text the bar gives for round 0.
 */
function step(
	bar: TeamGameweekSwitcher,
	direction: "previous" | "next",
	round = 0,
): VNode {
	const isBack = direction === "previous";
	const arrow = $("kv-icon", { name: isBack ? "ui--left" : "ui--right" });
	const text = roundText(bar, round);
	return $(
		"button",
		{
			class: ["plain step", direction],
			type: "button",
			"aria-label": `${bar.t(`@gameweeks.${direction}`)}: ${bar.formatRound(round)}`,
			"(click)": () => bar[direction](),
		},
		isBack ? [arrow, text] : [text, arrow],
	);
}

export default (bar: TeamGameweekSwitcher) => {
	const { futureGw, gameweeks, pastGw, round, t, team, tournament } = bar;
	// Without a team there is no user either, and the whole block of names is left out.
	const { user } = team ?? {};
	const hasOthers = gameweeks.length > 1;
	return [
		$("style", {}, [css]),
		hasOthers && step(bar, "previous", pastGw),
		$("div", { class: "shown" }, [
			$("div", { class: "when" }, [
				round !== undefined && roundText(bar, round, true),
				tournament?.stages &&
					$("span", { class: "stage" }, [bar.formatStage()]),
			]),
			user &&
				$("div", { class: "who" }, [
					$("div", { class: "title name", dir: "auto" }, [team?.displayName]),
					user.name &&
						$("div", { class: "owner" }, [
							t("team_owner", { name: user.displayName }),
						]),
				]),
		]),
		hasOthers && step(bar, "next", futureGw),
	];
};
