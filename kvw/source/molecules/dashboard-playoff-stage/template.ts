/*
 * Lists the stages of a play-off with the teams sent to each, marked once their fate is decided.
 * `stagesOf` settles what came true, and `section`, `item` and `outcome` draw that from the stage
 * down to the strip under a team.
 */
import { $, type Child } from "../../lib/template";
import { moment } from "../../services/forecasts/moment";
import { show } from "../../services/loading/task";
import type { DashboardPlayoffStage } from "./dashboard-playoff-stage";
import { type Item, type Stage, stagesOf } from "./stages";
import css from "./style.css?inline";

/**
 * A decided item shows its points, even 0; an open one shows when its match is, or no strip if
 * that has no date.
 */
function outcome(
	{ t }: DashboardPlayoffStage,
	{ determined, match, points, winner }: Item,
): Child {
	if (determined)
		return $("p", { class: ["strip", "points", winner ? "won" : "lost"] }, [
			$("b", { class: { positive: points > 0 } }, [
				points > 0 ? `+${points}` : points,
			]),
			` ${t("pts")}`,
		]);
	const date = moment(match?.startTime);
	return date && $("p", { class: "strip date" }, [date]);
}

const item = (panel: DashboardPlayoffStage, one: Item): Child => {
	const { determined, team, winner } = one;
	// Names both the class and the icon, so "tick" gives "ui--tick".
	const sign = winner ? "tick" : "stop_icon";
	return $("li", { key: team.id, class: "card" }, [
		$("div", { class: "team" }, [
			$("img", { class: "crest", src: team.icon, alt: "", draggable: "false" }),
			$("span", { class: "name", title: team.name }, [team.name]),
			determined &&
				$("span", { class: ["mark", sign] }, [
					$("kv-icon", { name: `ui--${sign}` }),
				]),
		]),
		outcome(panel, one),
	]);
};

const section = (
	panel: DashboardPlayoffStage,
	{ name, predictions }: Stage,
): Child =>
	$("section", { key: name }, [
		$("h3", { class: "title" }, [panel.t(name)]),
		$(
			"ul",
			{ class: "settled" },
			predictions.map((one) => item(panel, one)),
		),
	]);

/**
 * With no matches at hand the list is empty, which makes no stages and leaves the style alone.
 */
export default (panel: DashboardPlayoffStage) => [
	$("style", {}, [css]),
	show(panel.forecast, ({ predictionRules, predictions }) =>
		stagesOf({
			predictions,
			predictionRules,
			matchInCollections: panel.team?.tournament?.matchInCollections ?? [],
		}).map((stage) => section(panel, stage)),
	),
];
