/*
 * Gives a picked player's team a match in the round of his entry, and on request a stat for him in
 * it.
 */
import { MatchInCollection, RealPlayerMatchStat } from "../../models";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";
import { type MatchFields, match } from "./match";

let ids = 110_000;

/** A match of a picked player's team in a round. With `did` he has played in it. */
export function plays(
	gameweek: Gameweek,
	{ position, realPlayerId, realTeamId }: FantasyPlayer,
	fields: MatchFields = {},
	did?: object,
): RealMatch {
	const { matchCollection, sport = "football" } = gameweek.tournament ?? {};
	const seasonId = matchCollection?.seasonIds?.[0];
	// The tournament's own season replaces the test season that `match` would set.
	const game = match(sport, {
		seasonId,
		gameweek: gameweek.gameweek,
		...fields,
	});
	// The player's team goes first; teams named in `fields` follow as opponents.
	game.realTeamIds = [realTeamId, ...(game.realTeamIds ?? [])];
	MatchInCollection.create({
		id: ids++,
		matchCollectionId: matchCollection?.id,
		realMatchId: game.id,
	});
	// An empty object is enough for a finished match of 90 minutes, and its fields replace these
	// defaults.
	if (did)
		RealPlayerMatchStat.create({
			id: ids++,
			realPlayerId,
			realTeamId,
			realMatchId: game.id,
			seasonId,
			position,
			status: "finished",
			minutesPlayed: 90,
			...did,
		});
	return game;
}
