/*
 * Ties an entry's answer to its team, question and choice, and reckons the points that it earns
 * from the status and the question.
 */
import { Base, belongsTo, getFrom, model } from "../lib/model";
import type { Choice } from "./choice";
import type { FantasyTeam } from "./fantasy-team";
import type { Question } from "./question";

/** An entry's answer to a bonus question. */
@model()
@belongsTo("fantasyTeam")
@belongsTo("question")
@belongsTo("choice")
@getFrom("choice", ["status"])
export class Answer extends Base {
	declare fantasyTeam: FantasyTeam | undefined;
	declare question: Question | undefined;
	declare choice: Choice | undefined;
	declare readonly status: string | null | undefined;

	declare questionId: number;
	declare choiceId: number;

	/**
	 * An answer that is open or lost counts 0, and so does a won one without a linked question.
	 */
	get points(): number {
		return this.status === "won" ? (this.question?.points ?? 0) : 0;
	}
}

declare global {
	interface GameRecords {
		Answer: Answer;
	}
}
