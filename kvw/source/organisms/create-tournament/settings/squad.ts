import {
	formations,
	type GameType,
	gameTypes,
	largestBench,
} from "../../../../../kelvane-rules";
import type { Tournament } from "../../../models/tournament";

/** What a tournament says of the teams that play it. */
export type Squad = Pick<
	Tournament,
	| "type"
	| "gameType"
	| "substitutes"
	| "goalkeeperSubstitutes"
	| "captains"
	| "maxPlayersPerTeam"
>;

const formationOf = (gameType: string) => formations[gameType as GameType];

const suggested = <T>(read: (gameType: GameType) => T) =>
	Object.fromEntries(
		Object.keys(formations).map((key) => [key, read(key as GameType)]),
	) as Readonly<Record<string, T>>;

/** The most players of one real team, by game type. */
export const suggestedPlayersPerTeam = suggested(
	(gameType) => formations[gameType].defaults.max_players_per_team ?? 3,
);

export const suggestedCaptains = suggested(
	(gameType) => formations[gameType].defaults.captains,
);

/** All players of a team, on the field and on the bench. */
export function playerCount(squad: Squad): number {
	const formation = formationOf(squad.gameType);
	if (!formation) return 0;
	const { goalkeeperSubstitutes = 0, substitutes = 0 } = squad;
	return (formation.active ?? 0) + substitutes + goalkeeperSubstitutes;
}

/** The game types of a sport: its own and its variants. */
export function gameTypesOf(sport?: string): GameType[] {
	const first = gameTypes[sport as GameType];
	if (first === undefined) return [];
	return (Object.keys(gameTypes) as GameType[])
		.filter((key) => gameTypes[key] >= first && gameTypes[key] < first + 10)
		.sort((a, b) => gameTypes[a] - gameTypes[b]);
}

/**
 * Turns a tournament to another game type. What still stood as the old one suggests follows the new one;
 * what somebody has chosen himself stays. A dream team has neither captains nor a bench.
 */
export function changeGameType(squad: Squad, gameType: string): void {
	const before = squad.gameType;
	squad.gameType = gameType;
	if (squad.maxPlayersPerTeam === suggestedPlayersPerTeam[before])
		squad.maxPlayersPerTeam = suggestedPlayersPerTeam[gameType];
	if (squad.type === "dreamteam") return;
	if (squad.captains === suggestedCaptains[before])
		squad.captains = suggestedCaptains[gameType];
	const defaults = formationOf(gameType)?.defaults;
	const largest = largestBench(gameType);
	squad.substitutes = Math.min(
		defaults?.substitutes ?? largest.substitutes,
		largest.substitutes,
	);
	squad.goalkeeperSubstitutes = Math.min(
		defaults?.goalkeeper_substitutes ?? largest.goalkeeperSubstitutes,
		largest.goalkeeperSubstitutes,
	);
}

/** How many players of one real team there must be room for, so that the teams that play can fill a squad. */
export const leastPerClub = (squad: Squad, teams: number): number =>
	Math.ceil(playerCount(squad) / (teams || 1));

/** The most players of one real team, as a tournament begins with it. */
export const clubLimit = (squad: Squad, teams: number): number =>
	Math.max(
		leastPerClub(squad, teams),
		suggestedPlayersPerTeam[squad.gameType] ?? 0,
	);

/** What so many players may cost together, by the league's game type. */
export function budgetFor(league: string | undefined, players: number): number {
	if (league === "hockey") return 5 * Math.ceil(players * 1.88);
	const budget =
		league === "basket" || league === "cycling"
			? 5 * Math.ceil(players * 1.65)
			: players * 10 - 5;
	return Math.min(100, budget);
}
