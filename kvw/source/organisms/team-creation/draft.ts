import type { Answer } from "../../lib/model";
import { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";

/** An entered player as he stood before the changes. */
export type OriginalPlayer = Pick<
	FantasyPlayer,
	"realPlayerId" | "realTeamId" | "position" | "benchPosition" | "captaincy"
>;

/** Who plays, and in which places, as a text: equal for equal line-ups. */
export const placesOf = (players: readonly OriginalPlayer[] = []): string =>
	players
		.map((player) =>
			[player.realPlayerId, player.benchPosition, player.captaincy].join(),
		)
		.sort()
		.join(" ");

/** How players stand now, whatever becomes of their records. */
export const standing = (players: readonly FantasyPlayer[]): OriginalPlayer[] =>
	players.map(
		({ benchPosition, captaincy, position, realPlayerId, realTeamId }) => ({
			realPlayerId,
			realTeamId,
			position,
			benchPosition,
			captaincy,
		}),
	);

/** What one start of the builder works on. */
export interface Draft {
	readonly tournament: Tournament;
	readonly team: FantasyTeam;
	/** Never the stored line-up, so that an edit can be left without a trace. */
	readonly lineUp: FantasyPlayerCollection;
	readonly gameweek: Gameweek;
	/** The line-up of an entry that is being changed. */
	readonly originalPlayers?: readonly OriginalPlayer[];
	/** Gives the round of a stored entry its own line-up back. */
	readonly release?: () => void;
}

/** An empty line-up for a new entry. */
export function newDraft(tournament: Tournament): Draft {
	const { budget, captains, editableGameweek, gameType } = tournament;
	const { goalkeeperSubstitutes, maxPlayersPerTeam, substitutes } = tournament;
	const team = FantasyTeam.create({ tournament, funds: budget });
	const lineUp = FantasyPlayerCollection.create({
		gameType,
		substitutes,
		goalkeeperSubstitutes,
		maxPlayersPerTeam,
		captains,
	});
	const gameweek = Gameweek.create({
		fantasyTeam: team,
		fantasyPlayerCollection: lineUp,
		tournament,
		gameweek: editableGameweek,
		funds: budget,
	});
	return { tournament, team, lineUp, gameweek };
}

/** A copy of an entry's line-up, with what it may cost; nothing when the answer lacks a part of it. */
export function editDraft(answer: Answer): Draft | undefined {
	const { fantasyPlayerCollection: stored, fantasyPlayers = [] } = answer;
	const { fantasyTeam: team, gameweek, tournament } = answer;
	if (!team || !gameweek || !tournament || !stored) return undefined;

	const paid = (answer.initialPrices ?? []).map(
		({ price, realPlayerId }) => [realPlayerId, Number(price)] as const,
	);
	gameweek.initialPrices = Object.fromEntries(paid);
	gameweek.initialRound = answer.initialRound;
	const originalPlayers = standing(fantasyPlayers);
	const lineUp = stored.copy({ addedRealPlayers: {}, addedRealTeams: {} });
	const release = hold(gameweek, lineUp);
	const draft = {
		tournament,
		team,
		lineUp,
		gameweek,
		originalPlayers,
		release,
	};
	restore(draft);
	// The sum counts what the players would fetch, so it needs the line-up and what was paid for it.
	gameweek.funds =
		tournament.priceContext === "gameweek"
			? tournament.budget
			: Number(team.funds) + gameweek.seasonCost;
	return draft;
}

/** Gives the line-up the players that it had when its changes began. */
export function restore({ lineUp, originalPlayers = [] }: Draft): void {
	lineUp.reset();
	for (const player of originalPlayers)
		FantasyPlayer.create({ ...player, fantasyPlayerCollectionId: lineUp.id });
}

/**
 * Has a stored round show the line-up in the making, since prices and figures are the round's. All
 * news of the round bring its own line-up, which it gets back when the result is called.
 */
function hold(gameweek: Gameweek, lineUp: FantasyPlayerCollection) {
	let own: FantasyPlayerCollection | undefined;
	const stop = gameweek.subscribe(() => {
		const { fantasyPlayerCollection: shown } = gameweek;
		if (shown === lineUp) return;
		own = shown;
		gameweek.fantasyPlayerCollection = lineUp;
	});
	return () => {
		stop();
		gameweek.fantasyPlayerCollection = own;
	};
}

/** Takes away all that was only made for the draft. */
export function discard({ gameweek, lineUp, release, team }: Draft): void {
	release?.();
	lineUp.reset();
	for (const record of [lineUp, team, gameweek])
		if (record.id < 0) record.remove();
}
