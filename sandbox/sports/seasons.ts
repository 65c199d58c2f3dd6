import { resource } from "../frame/part";

export interface Season {
	id: number;
	leagueId: number;
	/** "2024/25" */
	season: string;
	firstRound: number;
	finalRound: number;
	/** Of the last match started and of the next one. */
	lastRound: number | null;
	nextRound: number | null;
	lastMatchId: number | null;
	nextMatchId: number | null;
	lastMatchStart: string | null;
	lastMatchEnd: string | null;
	iconId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		seasons: Season;
	}
}

export default resource({
	api: "game",
	name: "seasons",
	keys: {
		lastMatchId: "realMatches",
		nextMatchId: "realMatches",
		iconId: null,
	},
});
