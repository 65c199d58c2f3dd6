import { resource } from "../frame/part";
import type { World } from "../frame/world";
import type { FantasyTeam } from "./fantasy-teams";
import type { Tournament } from "./tournaments";

/** One entry in one round of its tournament. */
export interface Gameweek {
	id: number;
	/** The tournament's round. */
	gameweek: number;
	fantasyTeamId: number;
	tournamentId: number;
	fantasyPlayerCollectionId: number;
	previousCollectionId: number | null;
	/** The line-up before the last edit. */
	$formerCollectionId?: number;
	/** Points times the sport's factor. */
	score: number;
	transferPenalty: number;
	roundRank: number | null;
	finishedPlayersCount: number;
	activePlayersCount: number;
	extra: {
		/** The last round of the stage that this one belongs to. */
		stage?: number;
		rankBefore?: number;
		rankAfter?: number;
		scoreBefore?: number;
	};
}

declare module "../frame/records" {
	interface GameRecords {
		gameweeks: Gameweek;
	}
}

/** The stages of a tournament in their order, each by its last round. */
export const stagesOf = ({ details }: Tournament): number[] =>
	Object.keys(details.stages ?? {})
		.map(Number)
		.sort((one, other) => one - other);

/** The stage that a round belongs to. */
export const stageOf = (
	tournament: Tournament,
	round: number,
): number | undefined => stagesOf(tournament).find((last) => last >= round);

/**
 * An entry's part of a round, with the line-up of the round before until it is changed. It is made
 * when it is first asked for, after those before it; an entry has none in the rounds before its first.
 */
export function gameweekIn(
	world: World,
	tournament: Tournament,
	team: FantasyTeam,
	round: number,
): Gameweek | undefined {
	const { game } = world;
	const own = game.gameweeks.where("fantasyTeamId", team.id);
	const known = own.findLast(({ gameweek }) => gameweek <= round);
	if (!known || known.gameweek === round) return known;
	const { gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const next = gameweeks.find((one) => one > known.gameweek);
	if (next === undefined || next > round) return undefined;
	const begun = game.gameweeks.add({
		gameweek: next,
		fantasyTeamId: team.id,
		tournamentId: tournament.id,
		fantasyPlayerCollectionId: known.fantasyPlayerCollectionId,
		previousCollectionId: known.fantasyPlayerCollectionId,
		score: 0,
		transferPenalty: 0,
		roundRank: null,
		finishedPlayersCount: 0,
		activePlayersCount: 0,
		extra: {
			stage: stageOf(tournament, next),
			rankBefore: team.rank ?? undefined,
			scoreBefore: team.score,
		},
	});
	return next === round ? begun : gameweekIn(world, tournament, team, round);
}

export default resource({
	api: "game",
	name: "gameweeks",
	keys: { previousCollectionId: "fantasyPlayerCollections" },
});
