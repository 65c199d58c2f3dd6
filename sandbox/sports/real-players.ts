/*
 * Answers with the players to choose from in a season or tournament, or with one player and his
 * season. For the list, `scope` finds the matches that count, and their teams and rounds then
 * decide which memberships and prices go along. For one player it lends only its season ids, which
 * pick the membership that the rest of the answer is built around.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { matchesIn } from "../game/match-collections";
import { sumOf } from "./data/totals";
import type { RealMatch } from "./real-matches";
import { newestPrices } from "./season-prices";
import { roundNow } from "./seasons";

/** A player, rider or horse. */
export interface RealPlayer {
	id: number;
	firstName: string;
	lastName: string;
	/** Shown instead of the last name. */
	customName?: string;
	/** The number in the racing data: horses, riders and trainers. */
	dravoId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		realPlayers: RealPlayer;
	}
}

/** The seasons asked for, and the matches whose players are meant. */
function scope(call: Call): { seasonIds: number[]; matches: RealMatch[] } {
	const { world } = call;
	const { game } = world;
	// A tournament counts with the matches of its whole collection, a season only with those from
	// its current round on.
	const tournament = call.number("tournament_id");
	if (tournament !== undefined) {
		const { matchCollectionId } = game.tournaments.need(tournament);
		const collection = game.matchCollections.need(matchCollectionId);
		return {
			seasonIds: collection.seasonIds,
			matches: matchesIn(world, collection),
		};
	}
	const season = game.seasons.need(call.number("season_id"));
	const round = roundNow(world, season);
	return {
		seasonIds: [season.id],
		matches: game.realMatches
			.where("seasonId", season.id)
			.filter(({ gameweek }) => gameweek >= round),
	};
}

export default resource({
	api: "game",
	name: "realPlayers",
	keys: { dravoId: null },
	calls: {
		GET(call) {
			const { world } = call;
			const { game } = world;
			const { seasonIds, matches } = scope(call);
			const teams = new Set(matches.flatMap(({ realTeamIds }) => realTeamIds));
			// With no matches in scope everybody passes, so an empty list of matches does not
			// empty the list of players.
			const playing = ({ realTeamId }: { realTeamId: number }) =>
				!teams.size || teams.has(realTeamId);
			// The season belongs to the key because round numbers repeat: "4 12" and "5 12" are
			// different rounds.
			const rounds = new Set(
				matches.map(({ seasonId, gameweek }) => `${seasonId} ${gameweek}`),
			);
			// A price for one round must fit both the round and the team. Figures come from
			// pending matches alone, so those of matches under way or over stay out.
			return call.named(
				{
					realTeamMemberships: seasonIds.flatMap((id) =>
						game.realTeamMemberships.where("seasonId", id).filter(playing),
					),
					seasonPrices: seasonIds.flatMap((id) =>
						[...newestPrices(world, id).values()].filter(playing),
					),
					gameweekPrices: seasonIds.flatMap((id) =>
						game.gameweekPrices
							.where("seasonId", id)
							.filter(
								(price) =>
									rounds.has(`${id} ${price.gameweek}`) && playing(price),
							),
					),
					realPlayerMatchStats: matches
						.filter(({ status }) => status === "pending")
						.flatMap(({ id }) =>
							game.realPlayerMatchStats.where("realMatchId", id),
						),
				},
				["realMatches"],
			);
		},
		"GET :id"(call) {
			const { game } = call.world;
			const realPlayer = game.realPlayers.need(call.id);
			const memberships = game.realTeamMemberships.where(
				"realPlayerId",
				realPlayer.id,
			);
			// If none of these seasons fits a membership, the player's first one is taken instead
			// of failing.
			const asked = call.query.tournament_id
				? scope(call).seasonIds
				: [call.number("season_id")];
			const realTeamMembership =
				memberships.find(({ seasonId }) => asked.includes(seasonId)) ??
				memberships[0];
			// Without a membership there is no season to build on, so the player goes out alone.
			if (!realTeamMembership) return { realPlayer };
			const { seasonId, realTeamId } = realTeamMembership;
			// The season of the membership found, which may differ from the one asked for.
			const inSeason = (row: { seasonId: number }) => row.seasonId === seasonId;
			const realMatches = game.realMatches
				.where("seasonId", seasonId)
				.filter(({ realTeamIds }) => realTeamIds.includes(realTeamId))
				.toSorted((a, b) => Date.parse(a.startTime) - Date.parse(b.startTime));
			// A row can exist for somebody who is merely in the line-up; the minutes tell who took
			// part.
			const played = game.realPlayerMatchStats
				.where("realPlayerId", realPlayer.id)
				.filter((stat) => inSeason(stat) && stat.minutesPlayed > 0);
			const season = game.seasons.need(seasonId);
			const { gameType } = game.leagues.need(season.leagueId);
			const answer = call.named(
				{
					realPlayer,
					realTeamMembership,
					seasons: memberships.map((one) => game.seasons.need(one.seasonId)),
					realMatches,
					gameweekPrices: game.gameweekPrices
						.where("realPlayerId", realPlayer.id)
						.filter(inSeason),
					seasonPrices: game.seasonPrices
						.where("realPlayerId", realPlayer.id)
						.filter(inSeason),
					favouritePlayers: call.user
						? game.favouritePlayers
								.where("userId", call.user.id)
								.filter(({ realPlayerId }) => realPlayerId === realPlayer.id)
						: [],
				},
				["realMatches", "realPlayers", "realTeamMemberships", "users"],
			);
			// As the membership's own points, which follow when a match is confirmed.
			const confirmed = played.filter(
				({ realMatchId }) =>
					game.realMatches.get(realMatchId)?.status === "confirmed",
			);
			// Stands last, after the single matches. Of three matches played with two confirmed,
			// all three are listed but only two go into the sum.
			const sum = sumOf(realTeamMembership, confirmed, gameType);
			return {
				...answer,
				realPlayerMatchStats: played.length ? [...played, sum] : [],
			};
		},
	},
});
