import {
	type PromptOptions,
	prompt,
} from "../../kvw/source/services/overlays/modal";

/** Whether the user says yes to a question. */
export const confirmed = (
	question: string,
	looks: PromptOptions = {},
): Promise<boolean> =>
	prompt(question, { type: "yesno", ...looks }).then(
		() => true,
		() => false,
	);
