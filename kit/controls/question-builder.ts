import questions from "../../kvw/source/organisms/questions-create/questions-create";
import type { Control } from "../control";

const started = () => {
	const element = questions();
	const add = element.attached;
	element.attached = function attached() {
		add.call(this);
		for (const text of [
			"Who will be the top scorer of the whole cup, play-offs and third place included?",
			"Does any match end 0–0?",
		]) {
			element.addQuestion();
			Object.assign(element.questions.at(-1) ?? {}, { question: text });
		}
	};
	return element;
};

export default {
	title: "Bonus questions of a new game",
	examples: { "At the start": () => questions(), "With two": started },
} satisfies Control;
