import { resource } from "../frame/part";

/** An entry's answer to a bonus question. */
export interface Answer {
	id: number;
	fantasyTeamId: number;
	questionId: number;
	choiceId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		answers: Answer;
	}
}

export default resource({ api: "game", name: "answers" });
