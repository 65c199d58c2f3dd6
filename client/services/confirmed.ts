import { prompt } from "../../kvw/source/services/modal";

/** Whether the user says yes to a question. */
export const confirmed = (question: string): Promise<boolean> =>
	prompt(question, { type: "yesno" }).catch(() => false);
