import { formations, type PositionName, positions } from "../../kelvane-rules";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { OVER } from "../game/form";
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
	/** Lists show the team from the back to the front. */
	positionIndex: number;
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

/** The last round whose matches are all over. */
function finishedRound(
	world: World,
	collection: MatchCollection,
): number | undefined {
	return collection.gameweeks.findLast((round) => {
		const matches = matchesIn(world, collection, round);
		return (
			matches.length > 0 && matches.every(({ status }) => OVER.includes(status))
		);
	});
}

/** The players with the most points in a finished round that make a line-up together. */
function dreamTeam(
	world: World,
	collection: MatchCollection,
): DreamTeamPlayer[] {
	const { game } = world;
	const round = finishedRound(world, collection);
	if (round === undefined) return [];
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
			positionIndex: positions[position as PositionName],
			form: points / factor(league.gameType),
			price: price?.price ?? 0,
		};
	});
}

/** The best that each position needs and the best that still fit; the best of them first. */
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
	return ranked.filter((one) => team.has(one));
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
