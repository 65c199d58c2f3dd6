/*
 * Draws the strip from the gameweek: the round's points and rank, a slot for a refresh control,
 * then the same for the whole entry, taken from its fantasy team. Without a gameweek only the
 * styles are returned, so the slot is missing too.
 */
import { $, type VNode } from "../../lib/template";
import type { ScoreSummary } from "./score-summary";
import css from "./style.css?inline";

function score(
	strip: ScoreSummary,
	label: "gwPoints" | "totalPoints",
	points: number | undefined,
	rank: number | null | undefined,
): VNode {
	// Points and ranks both pass through valueTransition, which is what makes a changed number
	// flash.
	const live = (value: number | undefined, name?: string) =>
		$("span", {
			class: ["live", name],
			"*value": strip.valueTransition(value),
		});
	return $("div", { class: label }, [
		$("span", { class: "label" }, [`${strip.t(label)}:`]),
		" ",
		live(points, "score"),
		" ",
		// Nobody has a rank before the first point.
		typeof rank === "number" &&
			$("span", { class: "position" }, [
				"(",
				live(rank),
				`/${strip.tournament?.fantasyTeamsCount ?? ""})`,
			]),
	]);
}

export default (strip: ScoreSummary) => {
	const { gameweek } = strip;
	const style = $("style", {}, [css]);
	if (!gameweek) return [style];
	const { fantasyTeam, roundRank, totalScore } = gameweek;
	return [
		style,
		$("div", { class: "strip" }, [
			score(strip, "gwPoints", totalScore, roundRank),
			$("div", { class: "middle" }, [$("slot", { name: "refresh" })]),
			score(strip, "totalPoints", fantasyTeam?.totalScore, fantasyTeam?.rank),
		]),
	];
};
