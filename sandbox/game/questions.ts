import { resource } from "../frame/part";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import { membersIn } from "./assertions";

/** A bonus question of a prediction tournament. */
export interface Question {
	id: number;
	tournamentId: number;
	question: string;
	/** For a right answer. */
	points: number;
	game: "manual";
	event: AssertionGroup["event"];
}

declare module "../frame/records" {
	interface GameRecords {
		questions: Question;
	}
}

/** A tournament's questions with all that one can answer. */
export function questionsIn({ game }: World, tournamentId: number) {
	const questions = game.questions.where("tournamentId", tournamentId);
	const choices = questions.flatMap(({ id }) =>
		game.choices.where("questionId", id),
	);
	const assertions = choices.map(({ assertionId }) =>
		game.assertions.need(assertionId),
	);
	return {
		questions,
		choices,
		assertions,
		realTeamMemberships: membersIn(game, assertions),
	};
}

export default resource({ api: "game", name: "questions" });
