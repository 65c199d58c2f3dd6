import { Settings } from "../settings/settings";

/** What an entry costs, and what there is to win. */
export abstract class Prizes extends Settings {
	/** Fits the tournament to what the form shows of its prizes, right before it is sent. */
	finishPrizes() {}
}
