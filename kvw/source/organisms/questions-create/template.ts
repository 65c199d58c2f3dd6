/*
 * Draws a card for each question, with its text, its points and a statement editor, and offers a
 * button to add another. The fields write straight into the question and then call `notify`, which
 * renders again and reports the change. Statements go through `updateQuestion` instead, and come
 * back to the editor through `groupOf` at the next rendering.
 */
import { $, type Child } from "../../lib/template";
import type { Question } from "../../models/question";
import type { QuestionsCreate } from "./questions-create";
import css from "./style.css?inline";

const field = (
	name: "question" | "points",
	label: string,
	control: Child,
	error?: Child,
) =>
	$("label", { class: ["field", name] }, [
		$("span", { class: "label" }, [label]),
		control,
		error,
	]);

/**
 * Only the last question's editor carries the add button, so there is a single one that moves down
 * with each new question. The group is undefined until the editor has reported one.
 */
function editor(builder: QuestionsCreate, question: Question) {
	const { questions, season, sport, t, tournament } = builder;
	return $(
		"kv-assertions-create",
		{
			sport,
			season,
			tournament,
			group: builder.groupOf(question),
			"(groupChanged)": (event) => builder.updateQuestion(question, event),
		},
		[
			question === questions.at(-1) &&
				$(
					"kv-button",
					{
						slot: "footer",
						secondary: true,
						"(click)": () => builder.addQuestion(),
					},
					[t("add_question")],
				),
		],
	);
}

/**
 * Keyed by id, so that a card stays with its question when one before it is removed.
 */
function section(builder: QuestionsCreate, question: Question) {
	const { t } = builder;
	// Points of 0 pass. A value of -1 is still written to the question but marked, and the message
	// is tied to the field by an id that differs from card to card.
	const isLoss = question.points < 0;
	const limit = `limit-${question.id}`;
	return $("section", { class: "card", key: question.id }, [
		$("div", { class: "fields" }, [
			field(
				"question",
				t("question"),
				$("kv-form-control", {
					type: "text",
					// Somebody who adds a question wants to write it.
					autofocus: true,
					"[value]": question.question,
					"(valueChanged)": ({ value }) => {
						question.question = String(value);
						builder.notify();
					},
				}),
			),
			field(
				"points",
				t("points"),
				$("kv-form-control", {
					type: "number",
					min: 0,
					error: isLoss,
					"aria-describedby": isLoss ? limit : undefined,
					"[value]": question.points,
					"(valueChanged)": ({ value }) => {
						question.points = Number(value);
						builder.notify();
					},
				}),
				isLoss &&
					$("span", { id: limit, class: "wrong" }, [
						t("@create_tournament.least", { least: 0 }),
					]),
			),
			$(
				"kv-button",
				{
					danger: true,
					"(click)": () => builder.removeQuestion(question),
				},
				[t("remove_question")],
			),
		]),
		editor(builder, question),
	]);
}

export default (builder: QuestionsCreate) => {
	const { questions, t } = builder;
	return [
		$("style", {}, [css]),
		questions.map((question) => section(builder, question)),
		questions.length === 0 &&
			$(
				"kv-button",
				{ primary: true, "(click)": () => builder.addQuestion() },
				[t("add_question")],
			),
	];
};
