/*
 * Holds the seasons and settles which round of one is to be shown. `roundNow` reads only the
 * rounds and last start stored on the season, so it is right only while those are kept up to date.
 */
import { HOUR } from "../frame/clock";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { openMarkets } from "../game/exchange";
import { matchDay } from "./match-day";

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

/** The round that people look at: a started one for half a day after its last start. */
export function roundNow({ clock }: World, season: Season): number {
	const { lastRound, nextRound, lastMatchStart, firstRound } = season;
	const recent =
		lastMatchStart !== null &&
		Date.parse(lastMatchStart) > clock.now() - 12 * HOUR;
	// With a last start at 20:00 in round 7 and round 8 next, 7 is shown until 08:00, then 8.
	// Without a next round the last one stays; with neither, the first round counts.
	return (
		(recent || nextRound === null ? lastRound : nextRound) ??
		nextRound ??
		firstRound
	);
}

export default resource({
	api: "game",
	name: "seasons",
	keys: {
		lastMatchId: "realMatches",
		nextMatchId: "realMatches",
		iconId: null,
	},
	calls: {
		"GET @me"({ world }) {
			const { game } = world;
			const seasonCounts = matchDay(world).counts;
			const sportCounts: Record<string, number> = {};
			// Seasons of one sport add up: counts of 3 and 2 give 5. A season without a count adds
			// 0, so its sport is still named.
			for (const { id, leagueId } of game.seasons) {
				const { gameType } = game.leagues.need(leagueId);
				sportCounts[gameType] =
					(sportCounts[gameType] ?? 0) + (seasonCounts[id] ?? 0);
			}
			const seasonExchangeCounts = Object.fromEntries(
				[...openMarkets(world)].map(([id, books]) => [id, books.length]),
			);
			return {
				seasons: game.seasons.all(),
				leagues: game.leagues.all(),
				whiteLabelSeasons: game.whiteLabelSeasons.all(),
				sportCounts,
				seasonCounts,
				seasonExchangeCounts,
			};
		},
	},
});
