/*
 * Lists an entry's answers as numbered cards, each with the chosen option and a strip that tells
 * its result. The default export hands the forecast to `show` and draws a `line` for each answer,
 * which in turn calls `outcome`. Both ask `isShowPoints`, so the colour of the answer and the
 * points in the strip change together.
 */
import { $, type Child } from "../../lib/template";
import type { Answer } from "../../models/answer";
import { drawChoice } from "../../services/forecasts/choice";
import { moment } from "../../services/forecasts/moment";
import { show } from "../../services/loading/task";
import type { DashboardQuestionStage } from "./dashboard-question-stage";
import css from "./style.css?inline";

function outcome(panel: DashboardQuestionStage, answer: Answer): Child {
	const { points, question, status } = answer;
	if (!panel.isShowPoints(answer)) {
		const end = moment(question?.tournament?.endTime);
		return end && $("p", { class: "strip date" }, [end]);
	}
	// Only a won answer shows its points, such as "+5"; one that is lost, or still open when the
	// tournament is over, shows 0.
	return $("p", { class: ["strip", status] }, [
		$("b", {}, [status === "won" ? `+${points}` : 0]),
		` ${panel.t("pts")}`,
	]);
}

function line(
	panel: DashboardQuestionStage,
	answer: Answer,
	index: number,
): Child {
	const choice = panel.getUserChoice(answer);
	// An answer without a matching choice is skipped but keeps its number: if the second of three
	// is skipped, the cards read 1 and 3.
	if (!choice) return undefined;
	const state = panel.isShowPoints(answer) && answer.status;
	return $("li", { key: answer.id, class: "card" }, [
		$("div", { class: "question" }, [
			$("span", { class: "text" }, [
				`${index + 1}. ${answer.question?.question}`,
			]),
			$("div", { class: ["answer", state] }, [drawChoice(panel.t, choice)]),
		]),
		outcome(panel, answer),
	]);
}

export default (panel: DashboardQuestionStage) => [
	$("style", {}, [css]),
	show(panel.forecast, ({ answers = [] }) =>
		$(
			"ol",
			{ class: "settled" },
			answers.map((answer, index) => line(panel, answer, index)),
		),
	),
];
