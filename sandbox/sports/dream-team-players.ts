import { formations, type PositionName } from "../../kelvane-rules";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { type MatchCollection, matchesIn } from "../game/match-collections";
import { factor } from "./data/points";
import type { RealPlayerMatchStat } from "./real-player-match-stats";

/** One of the best line-up of a round. */
export interface DreamTeamPlayer {
	id: number;
	realPlayerId: number;
	realTeamId: number;
	seasonId: number;
	position: string;
	/** Points in the round. */
	form: number;
	/** Millions. */
	price: number;
}

declare module "../frame/records" {
	interface GameRecords {
		/** Always empty: a dream team is picked when it is asked for. */
		dreamTeamPlayers: DreamTeamPlayer;
	}
}

interface Scored {
	stat: RealPlayerMatchStat;
	points: number;
}

/** The players with the most points in a round that make a line-up together. */
function dreamTeam(
	world: World,
	collection: MatchCollection,
): DreamTeamPlayer[] {
	const { game, clock } = world;
	const now = clock.time();
	const round =
		collection.gameweeks.findLast(
			(round) => (collection.endTimes[round] ?? now) < now,
		) ?? collection.gameweeks[0];
	const scored = new Map<number, Scored>();
	for (const { id } of matchesIn(world, collection, round)) {
		for (const stat of game.realPlayerMatchStats.where("realMatchId", id)) {
			if (!stat.minutesPlayed) continue;
			const before = scored.get(stat.realPlayerId)?.points ?? 0;
			const points = before + stat.totalPoints;
			scored.set(stat.realPlayerId, { stat, points });
		}
	}
	const season = game.seasons.get(collection.seasonIds[0]);
	const league = game.leagues.get(season?.leagueId);
	if (!league) return [];
	return lineUp(
		[...scored.values()].sort((a, b) => b.points - a.points),
		formations[league.gameType],
	).map(({ stat, points }, index) => {
		const { realPlayerId, realTeamId, seasonId, position } = stat;
		const price = game.gameweekPrices
			.where("realPlayerId", realPlayerId)
			.find((price) => price.seasonId === seasonId && price.gameweek === round);
		return {
			id: collection.id * 100 + index,
			realPlayerId,
			realTeamId,
			seasonId,
			position,
			form: points / factor(league.gameType),
			price: price?.price ?? 0,
		};
	});
}

/** The best that each position needs, then the best that still fit. */
function lineUp(
	ranked: readonly Scored[],
	{ min, max, active }: (typeof formations)["football"],
): Scored[] {
	const team = new Set<Scored>();
	const taken = (position: string) =>
		[...team].filter(({ stat }) => stat.position === position).length;
	for (const limits of [min, max]) {
		for (const one of ranked) {
			const position = one.stat.position as PositionName;
			if (team.size >= active) break;
			if (taken(position) < (limits[position] ?? 0)) team.add(one);
		}
	}
	return [...team];
}

export default resource({
	api: "game",
	name: "dreamTeamPlayers",
	path: "match_collections",
	calls: {
		"GET :id/dream_team"(call) {
			const collection = call.world.game.matchCollections.need(call.id);
			const dreamTeamPlayers = dreamTeam(call.world, collection);
			return call.named({ dreamTeamPlayers }, ["realMatches"]);
		},
	},
});
