/*
 * Draws one match with the real score, the foretold one and what it earns. The card's own methods
 * judge the forecast, and this template turns their answers into classes and texts. Until the
 * match has started there is no bubble, and dashes stand for the goals.
 */
import { $, type Child } from "../../lib/template";
import type { Prediction } from "../../models/prediction";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";
import type { DashboardMatch } from "./dashboard-match";
import css from "./style.css?inline";

/**
 * A pause is part of the match, so the icon stays through it.
 */
const isOn = ({ status }: RealMatch) =>
	status === "live" || status === "paused";

/** What it earns, and when the match is. */
function info(
	card: DashboardMatch,
	match: RealMatch,
	prediction: Prediction,
): Child {
	const { startTime, status } = match;
	// Nothing is worked out before the start; the 0 is never shown, as the bubble waits for the
	// same condition.
	const points = match.isStarted ? card.points(prediction) : 0;
	return $("div", { class: "info" }, [
		match.isStarted &&
			$("span", { class: "earned" }, [
				$("kv-bubble", { success: points > 0, subtle: points <= 0 }, [
					points > 0 ? `+${points}` : points,
				]),
				isOn(match) && $("kv-icon", { name: "ui--circle_vibe" }),
			]),
		status === "ended"
			? $("span", {}, ["FT"])
			: $("time", { datetime: startTime?.toISOString() }, [
					$("span", { class: "clock" }, [startTime?.format("HH:mm")]),
					$("span", {}, [startTime?.format("DD/MM")]),
				]),
		$("span", { class: "visually-hidden" }, [card.t(`@results.${status}`)]),
	]);
}

/**
 * A match that has started without goals on record shows 0, not a dash.
 */
const side = (
	{ valueTransition }: DashboardMatch,
	match: RealMatch,
	team: RealTeam | undefined,
	goals: number | undefined,
): Child =>
	$("div", { class: "side" }, [
		$("img", { class: "crest", src: team?.icon, alt: "", draggable: "false" }),
		$("span", { class: "name", title: team?.name }, [team?.name]),
		match.isStarted
			? $("b", { class: "goals", "*score": valueTransition(goals ?? 0, "pos") })
			: $("b", { class: "goals" }, ["-"]),
	]);

/**
 * `isHit` has three states: undefined sets neither class, so a box before the match isn't taken
 * for a miss. Hence the comparisons with true and false.
 */
const box = (content: Child, isHit: boolean | undefined): Child =>
	$(
		"span",
		{
			class: { "score-box": true, win: isHit === true, lost: isHit === false },
		},
		[content],
	);

export default (card: DashboardMatch) => {
	const { match, prediction } = card;
	const style = $("style", {}, [css]);
	// Without a prediction or its match there is nothing to draw, and the style stands alone.
	if (!prediction || !match) return [style];
	const { awayGoals, awayTeam, homeGoals, homeTeam, status } = match;
	// Undefined unless both goals are foretold; the third box is then left out.
	const outcome = card.getOutcome(prediction);
	return [
		style,
		// A new match brings new nodes: its score is no change of the last one's.
		$("div", { key: match.id, class: ["match", status] }, [
			info(card, match, prediction),
			$("div", { class: "sides" }, [
				side(card, match, homeTeam, homeGoals),
				side(card, match, awayTeam, awayGoals),
			]),
			$("div", { class: "foretold" }, [
				$("div", { class: "scores" }, [
					[0, 1].map((place) =>
						box(
							prediction.score?.[place],
							card.guessedScore(prediction, place),
						),
					),
				]),
				outcome && box(outcome, card.guessedWinner(prediction)),
			]),
		]),
	];
};
