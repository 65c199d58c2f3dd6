import { Component, factory, Template } from "../../lib/component";
import type { Answer } from "../../models/answer";
import type { ChoiceValue } from "../../models/question";
import { ForecastPart } from "../../services/forecasts/forecast-part";
import { Translation } from "../../services/texts/translation";
import template from "./template";

/** Once a tournament is over, whatever is still open earns nothing. */
const over = ["cancelled", "pending_confirmation", "closed"];

/**
 * An entry's answers to the bonus questions, and what they have earned. Attributes: see `ForecastPart`.
 */
@Component("kv")
@Template(template)
@Translation("dashboard_question_stages")
export class DashboardQuestionStage extends ForecastPart {
	getUserChoice({ choiceId, question }: Answer): ChoiceValue | undefined {
		return question?.choiceValues.find(({ id }) => id === choiceId);
	}

	/** Whether it is settled what an answer earns. */
	isShowPoints({ question, status }: Answer): boolean {
		return (
			status === "won" ||
			status === "lost" ||
			over.includes(question?.tournament?.status ?? "")
		);
	}
}

export default factory(DashboardQuestionStage);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-question-stage": DashboardQuestionStage;
	}
}
