/*
 * Seeds an offer for each season that still has a next round.
 */
import { resource } from "../frame/part";

/** A season that the brands offer. */
export interface WhiteLabelSeason {
	id: number;
	seasonId: number;
	/** The brand's own picture. */
	iconId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		whiteLabelSeasons: WhiteLabelSeason;
	}
}

export default resource({
	api: "game",
	name: "whiteLabelSeasons",
	keys: { iconId: null },
	after: ["sports/match-day"],
	seed({ game }) {
		for (const { id, nextRound } of game.seasons) {
			// The offer takes over the season's id, and seasons without a next round get none.
			if (nextRound) game.whiteLabelSeasons.add({ id, seasonId: id });
		}
	},
});
