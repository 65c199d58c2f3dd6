import { tabStore } from "../../services/page/storage";
import type { Selection } from "./outlook";

const KEY = "quizard:state";

/** What the tab remembers of the quiz, so that it goes on where it was left. */
export interface Stored {
	tournamentId?: number;
	/** The round. */
	gameweek?: number;
	selected?: Selection;
	/** The real players of the suggested team. */
	players?: number[];
}

export function readState(): Stored {
	try {
		return JSON.parse(tabStore.getItem(KEY) ?? "{}") ?? {};
	} catch {
		return {};
	}
}

export const writeState = (state: Stored): void =>
	tabStore.setItem(KEY, JSON.stringify({ ...readState(), ...state }));

export const forgetState = (): void => tabStore.removeItem(KEY);
