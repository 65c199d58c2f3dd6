import { resource } from "../frame/part";

/** One of the choices of a bonus question. */
export interface Choice {
	id: number;
	questionId: number;
	/** What it states. */
	assertionId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		choices: Choice;
	}
}

export default resource({ api: "game", name: "choices" });
