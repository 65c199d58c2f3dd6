import { Base, belongsTo, getFrom, model } from "../lib/model";
import type { Assertion } from "./assertion";

/** One of the choices of a bonus question. */
@model()
@belongsTo("assertion")
@getFrom("assertion", ["status"])
export class Choice extends Base {
	/** What the choice states. */
	declare assertion: Assertion | undefined;
	declare readonly status: string | null | undefined;

	declare questionId: number;
	declare assertionId: number;
}

declare global {
	interface GameRecords {
		Choice: Choice;
	}
}
