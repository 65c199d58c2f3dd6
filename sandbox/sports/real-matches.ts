/*
 * Answers requests for matches: the list of a season or tournament, what a tournament's forecasts
 * need, or one match with its players. For the list, `scope` settles which matches are meant and
 * which round is current, and the handler sorts them by start and adds their seasons. A request
 * for forecasts branches off before that, so the filters by round, team and pending do not touch
 * it.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { currentRound, matchesIn } from "../game/match-collections";
import { forecastShares } from "../game/shares";
import type { Details } from "./play/script";
import { newestPrices } from "./season-prices";
import { roundNow } from "./seasons";

export type MatchStatus =
	| "pending"
	| "live"
	| "paused"
	/** Over, but its figures may still change. */
	| "ended"
	| "confirmed"
	| "cancelled";

/** A fixture, race, stage or heat. */
export interface RealMatch {
	id: number;
	seasonId: number;
	/** Home and away; all that take part where there is no opponent. */
	realTeamIds: number[];
	status: MatchStatus;
	startTime: string;
	updatedAt: string;
	/** The season's round. */
	gameweek: number;
	score?: [number, number];
	winningTeamId: number | null;
	period?: number;
	/** When the period's clock started, while the match is on. */
	timerReference: string | null;
	/** Above 0 a part of an event, 0 the event as a whole. */
	bout?: number;
	matchTypeEnum: number;
	details: Details;
}

/**
 * Makes `game.realMatches` known to the type checker wherever the records are used.
 */
declare module "../frame/records" {
	interface GameRecords {
		realMatches: RealMatch;
	}
}

/** Whether players of a match have a price for its round alone: those of far rounds get theirs later. */
function isPriced({ game }: World, seasonId: number) {
	// Round and team are joined as text, such as "5 12", because a set would compare pairs by
	// identity.
	const priced = new Set(
		game.gameweekPrices
			.where("seasonId", seasonId)
			.map(({ gameweek, realTeamId }) => `${gameweek} ${realTeamId}`),
	);
	// One priced team is enough. The set above is built once and serves the whole filter.
	return ({ gameweek, realTeamIds }: RealMatch): boolean =>
		realTeamIds.some((id) => priced.has(`${gameweek} ${id}`));
}

/** The matches of a season or tournament, and its current round. */
function scope(call: Call): {
	matches: RealMatch[];
	currentGameweek: number;
	seasonIds: number[];
} {
	const { world } = call;
	const { game } = world;
	const round = call.number("round");
	// Any other text counts as no, and so does leaving it out.
	const pending = ["true", "1"].includes(call.text("pending") ?? "");
	const team = call.number("realTeamId");
	const fits = ({ status, realTeamIds }: RealMatch) =>
		(!pending || status === "pending") &&
		(team === undefined || realTeamIds.includes(team));
	const tournament = call.number("tournament_id");
	if (tournament !== undefined) {
		const { matchCollectionId } = game.tournaments.need(tournament);
		const collection = game.matchCollections.need(matchCollectionId);
		const currentGameweek = currentRound(world, collection);
		// A round asked for wins; otherwise pending alone names no round, and without either the
		// current one is meant.
		const asked = round ?? (pending ? undefined : currentGameweek);
		return {
			matches: matchesIn(world, collection, asked).filter(fits),
			currentGameweek,
			seasonIds: collection.seasonIds,
		};
	}
	const season = game.seasons.need(call.number("season_id"));
	const currentGameweek = roundNow(world, season);
	const asked = round ?? (pending ? undefined : currentGameweek);
	// Without a round the whole season is looked through: `pending=1` alone gives the pending
	// matches of all rounds, `round=3` with `pending=1` just those of round 3.
	const matches = game.realMatches
		.where("seasonId", season.id)
		.filter(
			(match) =>
				(asked === undefined || match.gameweek === asked) && fits(match),
		);
	// Heeded for a season only, as a request with a tournament has returned above.
	const isForOneRound = call.text("price_context") === "gameweek";
	return {
		matches: isForOneRound
			? matches.filter(isPriced(world, season.id))
			: matches,
		currentGameweek,
		seasonIds: [season.id],
	};
}

/** What somebody needs who foretells a whole tournament. */
function toForetell(call: Call): object {
	const { world } = call;
	const { game } = world;
	const tournament = game.tournaments.need(call.number("tournament_id"));
	const matchCollection = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	return call.named(
		{
			realMatches: matchesIn(world, matchCollection),
			matchCollection,
			questions: game.questions.where("tournamentId", tournament.id),
			predictionStats: forecastShares(world, tournament),
		},
		["realMatches", "tournaments"],
	);
}

export default resource({
	api: "game",
	name: "realMatches",
	keys: { winningTeamId: "realTeams" },
	calls: {
		GET(call) {
			if (call.flag("prediction_stats")) return toForetell(call);
			const { game } = call.world;
			// What is left over, the current round, goes into the answer as it is.
			const { matches, seasonIds, ...more } = scope(call);
			// Sorts in place, which leaves the stored order alone because `scope` hands out a
			// freshly filtered list.
			const realMatches = matches.sort(
				(a, b) => Date.parse(a.startTime) - Date.parse(b.startTime),
			);
			const seasons = seasonIds.map((id) => game.seasons.need(id));
			return {
				...call.named({ realMatches, seasons }, ["realMatches"]),
				season: seasons[0],
				...more,
			};
		},
		"GET :id"(call) {
			const { world, id } = call;
			const { game } = world;
			const realMatch = game.realMatches.need(id);
			const realPlayerMatchStats = game.realPlayerMatchStats.where(
				"realMatchId",
				id,
			);
			// Whoever has a row for this match. It narrows the season's memberships and prices,
			// which would otherwise cover players of other matches too.
			const listed = new Set(
				realPlayerMatchStats.map(({ realPlayerId }) => realPlayerId),
			);
			const isListed = (row: { realPlayerId: number }) =>
				listed.has(row.realPlayerId);
			const season = game.seasons.need(realMatch.seasonId);
			const answer = {
				realMatch,
				realMatchEvents: game.realMatchEvents.where("realMatchId", id),
				realPlayerMatchStats,
				realTeamMemberships: game.realTeamMemberships
					.where("seasonId", season.id)
					.filter(isListed),
				seasonPrices: [...newestPrices(world, season.id).values()].filter(
					isListed,
				),
				seasons: [season],
			};
			return {
				...call.named(answer, ["realMatches"]),
				league: game.leagues.need(season.leagueId),
			};
		},
	},
});
