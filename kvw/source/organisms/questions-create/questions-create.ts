import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { AssertionGroup } from "../../models/assertion-group";
import { Choice } from "../../models/choice";
import { Question } from "../../models/question";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { keepPlace } from "../../services/overlays/focus";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../assertions-create/assertions-create";
import template from "./template";

/** The statements that a question's choices are made of. */
const groups = new WeakMap<Question, AssertionGroup>();

/**
 * The bonus questions of a new game. Each has an editor for a group of statements, which are its choices.
 * Nothing is saved here: whoever saves the game sends `questions` with it.
 *
 * @attr {Tournament} tournament
 * @attr {Season} season that of new statements
 * @attr {String} sport
 * @fires questionsChanged {questions} after every change
 */
@Component("kv")
@Template(template)
@Translation("assertion_create")
@Attribute("tournament", Tournament)
@Attribute("season", Season)
@Attribute("sport", String)
export class QuestionsCreate extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare season: Season | undefined;
	declare sport: string | undefined;
	declare fires: { questionsChanged: { questions: readonly Question[] } };

	#questions: readonly Question[] = [];

	get questions(): readonly Question[] {
		return this.#questions;
	}
	set questions(questions: readonly Question[] | undefined) {
		this.#questions = questions ?? [];
		this.render();
	}

	/** The form that it stands in may leave it out for a while: the questions are the tournament's. */
	override attached() {
		this.tournamentChange();
	}

	tournamentChange() {
		this.questions = this.tournament?.questions;
	}

	addQuestion() {
		const { tournament } = this;
		const question = Question.create({
			points: 2,
			...(tournament && { tournament }),
		});
		this.questions = [...this.questions, question];
		this.notify();
	}

	removeQuestion(question: Question) {
		keepPlace(this)();
		question.remove();
		this.questions = this.questions.filter((one) => one !== question);
		this.notify();
	}

	groupOf(question: Question): AssertionGroup | undefined {
		return groups.get(question);
	}

	/** Gives a question one choice for each statement of its group. */
	updateQuestion(
		question: Question,
		{ group }: { group?: AssertionGroup | undefined },
	) {
		if (!group) return;
		groups.set(question, group);
		const { assertions, event, game } = group;
		Object.assign(question, { game, event });
		const { choices } = question;
		const known = choices.map(({ assertion }) => assertion);
		for (const assertion of assertions)
			if (!known.includes(assertion))
				Choice.create({ questionId: question.id, assertion });
		for (const choice of choices)
			if (!choice.assertion || !assertions.includes(choice.assertion))
				choice.remove();
		this.notify();
	}

	notify() {
		this.render(() =>
			this.emit("questionsChanged", { questions: this.questions }),
		);
	}
}

export default factory(QuestionsCreate);

declare global {
	interface HTMLElementTagNameMap {
		"kv-questions-create": QuestionsCreate;
	}
}
