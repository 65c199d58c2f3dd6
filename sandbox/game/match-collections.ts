/*
 * Groups matches into collections of rounds and tells from the world's clock which round has
 * started, can still be edited or should be shown. Building a collection stores one row for it and
 * one link row for each match, and the links are what later leads back to the matches. The round
 * helpers compare the clock with the start and end times stored by round, so they rely on the
 * rounds being in rising order. The lobby's paged list is served from here too.
 */
import type { Call } from "../frame/call";
import { HOUR, MINUTE } from "../frame/clock";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { listTournaments } from "./lobby";

/** The matches that tournaments play, in rounds. */
export interface MatchCollection {
	id: number;
	seasonIds: number[];
	/** Rounds, rising. */
	gameweeks: number[];
	/**
	 * Keyed by round: the earliest start among the round's matches, as ISO text.
	 */
	startTimes: Record<string, string>;
	endTimes: Record<string, string>;
	startTime: string;
	endTime: string;
	matchCount: number;
	/** The two teams of a single match. */
	firstTeamIds?: number[];
	fullSeason?: boolean;
	restOfSeason?: boolean;
	fullRound?: boolean;
	early?: boolean;
	late?: boolean;
	/**
	 * Both flags can be true at once, when some matches have a bout and others have none.
	 */
	hasBouts: boolean;
	hasNonBouts: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		matchCollections: MatchCollection;
	}
}

type Match = Row<"game", "realMatches">;

/** Hours that a match takes, breaks included. */
const LENGTHS: Record<string, number> = {
	cricket: 3.5,
	golf: 10,
	cycling: 5,
	poker: 6,
	horses: 3,
};

/** When a match ends, or will end. */
export function endOf({ game }: World, match: Match): number {
	// An end time in the match's details wins over the estimate below.
	const known = (match.details as { endTime?: string } | undefined)?.endTime;
	if (known) return Date.parse(known);
	const leagueId = game.seasons.get(match.seasonId)?.leagueId;
	const sport = game.leagues.get(leagueId)?.gameType ?? "";
	// Without a known end, cricket from 10:00 ends at 13:30, and a sport that has no entry in the
	// table gets two hours.
	return Date.parse(match.startTime) + (LENGTHS[sport] ?? 2) * HOUR;
}

export type Span = Pick<
	MatchCollection,
	"fullSeason" | "restOfSeason" | "fullRound" | "early" | "late"
>;

/** Makes a collection of matches, in their own rounds unless told otherwise. */
export function collect(
	world: World,
	matches: Match[],
	span: Span = {},
	roundOf?: (match: Match) => number,
): MatchCollection {
	const { game } = world;
	const rounds = new Map<number, Match[]>();
	for (const match of matches) {
		const round = roundOf?.(match) ?? match.gameweek;
		rounds.set(round, [...(rounds.get(round) ?? []), match]);
	}
	// The numeric comparison matters: the default sort compares text and would put round 10 before
	// round 2.
	const gameweeks = [...rounds.keys()].sort((one, other) => one - other);
	const startTimes: Record<string, string> = {};
	const endTimes: Record<string, string> = {};
	for (const round of gameweeks) {
		const played = rounds.get(round) ?? [];
		const starts = played.map((match) => Date.parse(match.startTime));
		const ends = played.map((match) => endOf(world, match));
		startTimes[round] = new Date(Math.min(...starts)).toISOString();
		// The match that starts last need not end last: cricket from 18:00 is estimated to end at
		// 21:30, a two-hour match from 19:00 at 21:00, so the round ends at 21:30.
		endTimes[round] = new Date(Math.max(...ends)).toISOString();
	}
	const [only] = matches;
	const collection = game.matchCollections.add({
		seasonIds: [...new Set(matches.map((match) => match.seasonId))],
		gameweeks,
		startTimes,
		endTimes,
		startTime: startTimes[gameweeks[0] ?? 0] ?? "",
		endTime: endTimes[gameweeks.at(-1) ?? 0] ?? "",
		matchCount: matches.length,
		...(matches.length === 1 &&
			only?.realTeamIds.length === 2 && { firstTeamIds: only.realTeamIds }),
		...span,
		hasBouts: matches.some((match) => (match.bout ?? 0) > 0),
		hasNonBouts: matches.some((match) => !match.bout),
	});
	// The links need the id that the new collection has just been given.
	for (const match of matches) {
		game.matchInCollections.add({
			matchCollectionId: collection.id,
			realMatchId: match.id,
			// Pages find expected line-ups by this number alone.
			gameweek: roundOf?.(match) ?? match.gameweek,
		});
	}
	return collection;
}

/** The matches of a collection, or of one of its rounds. */
export function matchesIn(
	{ game }: World,
	collection: MatchCollection,
	round?: number,
): Match[] {
	return game.matchInCollections
		.where("matchCollectionId", collection.id)
		.flatMap(({ realMatchId, gameweek }) => {
			const match = game.realMatches.get(realMatchId);
			if (!match) return [];
			// The link's round goes before the match's own, which counts only where the link has
			// null.
			return round === undefined || (gameweek ?? match.gameweek) === round
				? [match]
				: [];
		});
}

const moment = (times: Record<string, string>, round?: number): number =>
	Date.parse(times[round ?? ""] ?? "");

export function startedRounds(
	{ clock }: World,
	{ gameweeks, startTimes }: MatchCollection,
): number[] {
	const now = clock.now();
	// A round that starts at this very moment counts as started and can no longer be edited.
	return gameweeks.filter((round) => moment(startTimes, round) <= now);
}

/** The last round that has started, else the first. */
export const startedRound = (
	world: World,
	collection: MatchCollection,
): number =>
	startedRounds(world, collection).at(-1) ?? collection.gameweeks[0] ?? 1;

/** The first round that has not started. */
export function editableRound(
	{ clock }: World,
	{ gameweeks, startTimes }: MatchCollection,
): number | undefined {
	const now = clock.now();
	// This takes the lowest round still ahead, not the soonest: if round 5 is put off until after
	// round 6, it is found even once round 6 has begun.
	return gameweeks.find((round) => moment(startTimes, round) > now);
}

/** The round that people look at: a round stays it for a while after its end. */
export function currentRound(
	world: World,
	collection: MatchCollection,
): number {
	const started = startedRound(world, collection);
	const next = editableRound(world, collection);
	// Both are the same before the first round starts, and there is no next one after the last has
	// started.
	if (next === undefined || next === started) return started;
	const now = world.clock.now();
	const ended = moment(collection.endTimes, started);
	// The first match found in the round decides the sport for the whole round.
	const [match] = matchesIn(world, collection, started);
	const season = world.game.seasons.get(match?.seasonId);
	const league = world.game.leagues.get(season?.leagueId);
	if (league?.gameType !== "cycling")
		return ended > now - 12 * HOUR ? started : next;
	const ends = moment(collection.endTimes, next);
	// In cycling, the switch comes once less than 80 percent of the time between the two rounds'
	// ends is left. With 1000 minutes between them, 850 left still shows the old round, 799 the
	// next. While the old round is running, the share is above 100.
	const left = Math.trunc((ends - now) / MINUTE);
	const span = Math.trunc((ends - ended) / MINUTE);
	return (left / span) * 100 < 80 ? next : started;
}

/** One page of the lobby's main list: a row for each group over the same matches. */
function lobby(call: Call): object {
	const { world, user } = call;
	const { game } = world;
	const { groups, seasons, own } = listTournaments(call, "admin_created");
	// Paging counts groups, not tournaments, so a page of 30 may hold more than 30 tournaments.
	const page = call.page(groups, call.number("per_page") ?? 30);
	const tournaments = page.flat();
	const ids = new Set(tournaments.map((tournament) => tournament.id));
	return call.named(
		{
			official: page.map((group) => group.map((tournament) => tournament.id)),
			tournaments,
			...own,
			wildcards: game.wildcards.filter((one) => ids.has(one.tournamentId)),
			seasons,
			...(user && { user }),
			total: groups.length,
		},
		["tournaments", "fantasyTeams", "gameweeks"],
	);
}

export default resource({
	api: "game",
	name: "matchCollections",
	keys: { firstTeamIds: "realTeams" },
	calls: {
		GET: lobby,
	},
});
