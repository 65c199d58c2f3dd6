import { $, type Child } from "../../lib/template";
import type { Answer } from "../../models/answer";
import type { ChoiceValue } from "../../models/question";
import { moment } from "../../services/forecasts/moment";
import { show } from "../../services/loading/task";
import type { DashboardQuestionStage } from "./dashboard-question-stage";
import css from "./style.css?inline";

function content(
	{ t }: DashboardQuestionStage,
	{ player, team, type }: ChoiceValue,
): Child {
	if (type === "draw") return $("span", { class: "name" }, [t("draw")]);
	const picture = player ? player.shirt : team?.icon;
	return [
		picture && $("img", { class: "crest", src: picture, alt: "" }),
		$("span", { class: "who" }, [
			$("span", { class: "name" }, [player?.fullName ?? team?.name]),
			player && [
				player.positionKey &&
					$("span", { class: "soft" }, [` ${t(player.positionKey)}`]),
				$("span", { class: "soft club" }, [player.team]),
			],
		]),
	];
}

function outcome(panel: DashboardQuestionStage, answer: Answer): Child {
	const { points, question, status } = answer;
	if (!panel.isShowPoints(answer)) {
		const end = moment(question?.tournament?.endTime);
		return end && $("p", { class: "strip date" }, [end]);
	}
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
	if (!choice) return undefined;
	const state = panel.isShowPoints(answer) && answer.status;
	return $("li", { key: answer.id, class: "card" }, [
		$("div", { class: "question" }, [
			$("span", { class: "text" }, [
				`${index + 1}. ${answer.question?.question}`,
			]),
			$("div", { class: ["answer", state] }, [content(panel, choice)]),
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
