/*
 * Lets the owner of a fantasy team play a wildcard in the round that he can still edit. The
 * request names a gameweek and a wildcard; team and round are taken from the stored gameweek. Once
 * the checks have passed, the transfers already made become free, their penalty is dropped and the
 * use is recorded, which blocks a second one.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { editableGameweek, ownTeam } from "./editing";

/** The use of a wildcard. */
export interface WildcardActivation {
	id: number;
	wildcardId: number;
	gameweekId: number;
	fantasyTeamId: number;
	/** The round in which it is used. */
	round: number;
}

declare module "../frame/records" {
	interface GameRecords {
		wildcardActivations: WildcardActivation;
	}
}

/** Plays a wildcard: the transfers of the next round are free, those already made as well. */
function activate(call: Call): object {
	const { world, body } = call;
	const { game } = world;
	const sent = (body.wildcardActivation ?? {}) as Partial<WildcardActivation>;
	const gameweek = game.gameweeks.need(sent.gameweekId);
	const team = ownTeam(call, gameweek.fantasyTeamId);
	// Compares the stored records themselves. `refuse` has to throw, here and below, as no return
	// follows it.
	if (editableGameweek(world, team) !== gameweek) refuse("gameweek.started");
	const round = gameweek.gameweek;
	const wildcard = game.wildcards.need(sent.wildcardId);
	const used = game.wildcardActivations.where("fantasyTeamId", team.id);
	// The range leaves out its start and includes its end: from 2 to 5 allows the rounds 3, 4 and
	// 5. A team plays each wildcard once, and no more than one in a round.
	const isAvailable =
		wildcard.tournamentId === team.tournamentId &&
		wildcard.fromGameweek < round &&
		round <= wildcard.toGameweek &&
		!used.some((one) => one.wildcardId === wildcard.id || one.round === round);
	if (!isAvailable) refuse("wildcard.not_available");
	// Records change from here on, after the last refusal, so a refused call leaves transfers and
	// penalty as they were.
	for (const one of game.gameweekTransfers.where("gameweekId", gameweek.id)) {
		one.transferType = "free";
	}
	gameweek.transferPenalty = 0;
	return {
		wildcardActivation: game.wildcardActivations.add({
			wildcardId: wildcard.id,
			gameweekId: gameweek.id,
			fantasyTeamId: team.id,
			round,
		}),
	};
}

export default resource({
	api: "game",
	name: "wildcardActivations",
	calls: { POST: activate },
});
