/*
 * Draws questions with their choices, either as a step of a cup through `bonusQuestions` or as a
 * whole game through `guessScore`. Both share `questionList`, which takes `toggles` for radio
 * questions and `list` for the others. Either way a press hands the ids of the question and the
 * choice to `wizard.setAnswerChoice`, and a choice counts as chosen when its id equals the
 * question's `answer`.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import type { Question } from "../../../models/question";
import { config } from "../../../services/config";
import { drawChoice } from "../../../services/forecasts/choice";
import type { PredictionGames } from "../prediction-games";
import { amount, progress, stepHead } from "./step-head";

/** Few choices stand side by side. */
function toggles(wizard: PredictionGames, question: Question): VNode {
	// The text of the question is renamed to `text` here and names the radio group for screen
	// readers.
	const { answer, choiceValues, id, question: text } = question;
	return $(
		"div",
		{ class: "picks", role: "radiogroup", "aria-label": text },
		choiceValues.map((choice) =>
			$(
				"kv-toggle",
				{
					key: choice.id,
					class: { pick: true, draw: choice.type === "draw" },
					type: "radio",
					visible: true,
					value: choice.id,
					checked: answer === choice.id,
					"(toggle)": () => wizard.setAnswerChoice(id, choice.id),
				},
				[drawChoice(wizard.t, choice)],
			),
		),
	);
}

/** Many choices unfold. */
function list(wizard: PredictionGames, question: Question): VNode {
	const { answer, choiceValues, id } = question;
	// Stays undefined while there is no answer, or none that matches a choice; the header then
	// invites people to select.
	const chosen = choiceValues.find((choice) => choice.id === answer);
	// A draw doesn't tell whether the question is about players or teams, so the icon goes by the
	// first choice that isn't one. Without such a choice it falls back to the logo.
	const first = choiceValues.find(({ type }) => type !== "draw");
	const icon =
		first?.type === "realPlayer"
			? "ui--hockey-shirt-placeholder"
			: "ui--logo-placeholder";
	// `chosen` comes out of the same array, so comparing the objects themselves is enough to mark
	// the current button.
	return $("kv-dropdown", { hint: question.question }, [
		$("span", { slot: "header" }, [
			chosen
				? drawChoice(wizard.t, chosen)
				: $("span", { class: "choice" }, [
						$("kv-icon", { class: "crest", name: icon }),
						wizard.t("select"),
					]),
		]),
		choiceValues.map((choice) =>
			$(
				"button",
				{
					key: choice.id,
					type: "button",
					class: { checked: choice === chosen },
					"aria-current": choice === chosen && "true",
					"(click)": () => wizard.setAnswerChoice(id, choice.id),
				},
				[drawChoice(wizard.t, choice)],
			),
		),
	]);
}

/**
 * The ids count from 1, like the numbers in the titles. `bonusQuestions` gives the same `index +
 * 1` to its bubbles, which lead to these sections, so both must count alike.
 */
const questionList = (wizard: PredictionGames): Child =>
	wizard.questions.map((question, index) =>
		$(
			"section",
			{
				key: question,
				id: String(index + 1),
				class: ["card question", { dropdownType: !question.isRadio }],
			},
			[
				$("h3", { class: "title" }, [`${index + 1}. ${question.question}`]),
				question.isRadio ? toggles(wizard, question) : list(wizard, question),
			],
		),
	);

/** The questions that a cup has besides its matches. */
export const bonusQuestions = (wizard: PredictionGames): Child => [
	stepHead(wizard, {
		marker: "bonus_questions",
		title: `${wizard.t("questions")}:`,
		progress: progress(
			wizard,
			wizard.questions.map(({ answer }, index) => ({
				id: index + 1,
				label: index + 1,
				isComplete: Boolean(answer),
			})),
		),
		canFill: true,
	}),
	questionList(wizard),
];

/** A game that has nothing but questions. */
export function guessScore(wizard: PredictionGames): Child {
	// `currentTab` decides which of the two buttons is primary; the other one gets a border
	// instead.
	const { currentTab, t, tournament } = wizard;
	const { currency } = config;
	// There is no `stepHead` here, hence no bubbles and no way to other steps. A prize pool or
	// cost that isn't there is written as "0.00", the default of `amount`.
	return [
		$(
			"div",
			{ class: "games" },
			(["free", "paid"] as const).map((tab) =>
				$(
					"kv-button",
					{
						key: tab,
						primary: tab === currentTab,
						bordered: tab !== currentTab,
						"aria-pressed": String(tab === currentTab),
						"(click)": () => wizard.setTab(tab),
					},
					[t(`${tab}_game`)],
				),
			),
		),
		$("p", { class: "prices" }, [
			$("span", {}, [
				t("guess_score_prize", {
					value: amount(tournament?.prizePool),
					currency,
				}),
			]),
			$("span", {}, [
				t("guess_score_buy_in", {
					value: amount(tournament?.cost),
					currency,
				}),
			]),
		]),
		questionList(wizard),
	];
}
