import type { Answer } from "../../lib/model";
import { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import uuid from "../../services/uuid";

/** An entered player as he stood before the changes. */
export type OriginalPlayer = Pick<
	FantasyPlayer,
	"realPlayerId" | "realTeamId" | "position" | "benchPosition" | "captaincy"
>;

/** What one start of the builder works on. */
export interface Draft {
	readonly tournament: Tournament;
	readonly team: FantasyTeam;
	/** Never the stored line-up, so that an edit can be left without a trace. */
	readonly lineUp: FantasyPlayerCollection;
	readonly gameweek: Gameweek;
	/** The line-up of an entry that is being changed. */
	readonly originalPlayers?: readonly OriginalPlayer[];
	/** The line-up that a stored round has on the server. */
	storedLineUpId?: number;
}

/** An empty line-up for a new entry. */
export function newDraft(tournament: Tournament): Draft {
	const { budget, captains, editableGameweek, gameType } = tournament;
	const { goalkeeperSubstitutes, maxPlayersPerTeam, substitutes } = tournament;
	const team = FantasyTeam.create({ uuid: uuid(), tournament, funds: budget });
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
	const originalPlayers = fantasyPlayers.map(
		({ benchPosition, captaincy, position, realPlayerId, realTeamId }) => ({
			realPlayerId,
			realTeamId,
			position,
			benchPosition,
			captaincy,
		}),
	);
	const lineUp = stored.copy({ addedRealPlayers: {}, addedRealTeams: {} });
	const draft: Draft = { tournament, team, lineUp, gameweek, originalPlayers };
	restore(draft);
	hold(draft);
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
 * Has the round show the line-up in the making: prices and figures are the round's. A stored round is
 * everybody's, and live news may give it its own line-up again at any time.
 */
export function hold(draft: Draft): void {
	const { gameweek, lineUp, team } = draft;
	const { fantasyPlayerCollectionId: shown } = gameweek;
	if (shown !== lineUp.id) {
		draft.storedLineUpId = shown;
		gameweek.fantasyPlayerCollection = lineUp;
	}
	gameweek.fantasyTeam = team;
}

/** Gives a stored round its own line-up back, and takes all that was only made for the draft away. */
export function discard(draft: Draft): void {
	const { gameweek, lineUp, storedLineUpId, team } = draft;
	if (storedLineUpId && gameweek.fantasyPlayerCollectionId === lineUp.id)
		gameweek.fantasyPlayerCollectionId = storedLineUpId;
	lineUp.reset();
	for (const record of [lineUp, team, gameweek])
		if (record.id < 0) record.remove();
}
