/*
 * Builds the answer for one entry: its line-up in a single round plus the matches, statistics,
 * prices and transfers around it. An edit takes the editable round of the user's own entry; a mere
 * look goes through `gameweekShown`, which resolves the round and refuses those who may not see it
 * yet. Whichever round comes out decides the line-up, and the ids of its players then narrow the
 * larger tables. Only an edit adds the result of `terms`.
 */
import type { Call } from "../frame/call";
import { refuse } from "../frame/refusal";
import { candidates } from "./candidates";
import { editableGameweek, ownTeam } from "./editing";
import { playersOf } from "./fantasy-players";
import type { FantasyTeam } from "./fantasy-teams";
import { type Gameweek, gameweekIn } from "./gameweeks";
import { invited, isInvited } from "./lobby";
import {
	currentRound,
	editableRound,
	matchesIn,
	startedRound,
} from "./match-collections";
import { watch } from "./standings";
import { invitation, type Tournament } from "./tournaments";
import { firstRound, paidFor, transfersOf } from "./transfers";

/** The round asked for: by number, "editable", or the present one. */
function roundAsked(call: Call, tournament: Tournament): number {
	const { world } = call;
	const { matchCollections } = world.game;
	const collection = matchCollections.need(tournament.matchCollectionId);
	const next = editableRound(world, collection);
	const last = startedRound(world, collection);
	// With no editable round left, the last started one is shown instead.
	if (call.text("round") === "editable") return next ?? last;
	const stage = call.number("stage");
	// A stage is capped, not refused: stage 5 with round 3 as the last started gives 3. Only the
	// plain round number below is checked against the collection.
	if (stage !== undefined) return Math.min(stage, last);
	const round = call.number("round") ?? currentRound(world, collection);
	if (collection.gameweeks.includes(round)) return round;
	return refuse("gameweek.not_found", {}, 404);
}

/** The round of an entry that the asking user wants to look at. */
function gameweekShown(call: Call, team: FantasyTeam): Gameweek {
	const { world, user } = call;
	const { tournaments, matchCollections } = world.game;
	const tournament = tournaments.need(team.tournamentId);
	invited(call, tournament, call.text("token"));
	const round = roundAsked(call, tournament);
	const { startTimes } = matchCollections.need(tournament.matchCollectionId);
	// Other people's line-ups stay hidden until the round starts by the world's clock, which can
	// jump; the owner and admins see them earlier. This comes before the lookup, so a hidden round
	// answers 403 whether or not the entry has a row for it.
	const isHidden = Date.parse(startTimes[round] ?? "") > world.clock.now();
	if (isHidden && team.userId !== user?.id && !call.is("admin")) {
		refuse("gameweeks.no_peeking", {}, 403);
	}
	return (
		gameweekIn(world, tournament, team, round) ??
		refuse("gameweek.not_found", {}, 404)
	);
}

/** What only somebody who changes his entry needs: what it cost, and how much may still change. */
function terms(call: Call, team: FantasyTeam, gameweek: Gameweek): object {
	const { world } = call;
	const { game } = world;
	const tournament = game.tournaments.need(team.tournamentId);
	const { $picks } = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	// `paidFor` needs these candidates as a fallback: it takes the price stored with the pick
	// first, then the candidate's price, then 0.
	const players = candidates(world, tournament, gameweek.gameweek, $picks);
	const round = firstRound(world, team);
	return {
		initialPrices: $picks.map((pick) => ({
			realPlayerId: pick.realPlayerId,
			price: paidFor(world, pick, players),
		})),
		initialRound: round,
		firstRound: round,
		stageTransfers: transfersOf(world, team).map(({ gameweek }) => ({
			stage: gameweek.extra.stage,
		})),
	};
}

/** An entry with its line-up of one round, and all that the line-up names. */
export function teamAnswer(call: Call, team: FantasyTeam): object {
	const { world } = call;
	const { game } = world;
	const isEdit = call.text("context") === "edit";
	// Settled first, so a refusal comes before anything is gathered or watched.
	const gameweek = isEdit
		? editableGameweek(world, ownTeam(call, team.id))
		: gameweekShown(call, team);
	const tournament = game.tournaments.need(team.tournamentId);
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const lineUp = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	const fantasyPlayers = playersOf(lineUp);
	const ids = new Set(fantasyPlayers.map((player) => player.realPlayerId));
	const picked = <T extends { realPlayerId: number }>(rows: Iterable<T>) =>
		[...rows].filter((row) => ids.has(row.realPlayerId));
	const inSeasons = <T>(rows: (season: number) => Iterable<T>) =>
		collection.seasonIds.flatMap((season) => [...rows(season)]);
	const realMatches = matchesIn(world, collection);
	// Covers all matches of the collection, not just the round shown, but only for players in this
	// line-up.
	const realPlayerMatchStats = realMatches.flatMap((match) =>
		picked(game.realPlayerMatchStats.where("realMatchId", match.id)),
	);
	// Here a player's score is the sum over all those matches: 12, 0 and 7 points make 19, and no
	// statistics make 0. It is written onto the same objects that the answer carries, so it must
	// happen before the answer is built.
	if (tournament.gameType === "horses")
		for (const player of fantasyPlayers)
			player.score = realPlayerMatchStats
				.filter(({ realPlayerId }) => realPlayerId === player.realPlayerId)
				.reduce((sum, { totalPoints }) => sum + totalPoints, 0);
	// `as const` keeps this a pair; as a plain array it could not be spread into the two
	// parameters of `where`.
	const inRound = ["gameweekId", gameweek.id] as const;
	watch(tournament, [team]);
	return call.named(
		{
			fantasyTeam: team,
			gameweek,
			fantasyPlayerCollection: lineUp,
			fantasyPlayers,
			gameweekTransfers: game.gameweekTransfers.where(...inRound),
			gameweekSubstitutions: game.gameweekSubstitutions.where(...inRound),
			wildcards: game.wildcards.where("tournamentId", tournament.id),
			wildcardActivations: game.wildcardActivations.where(
				"fantasyTeamId",
				team.id,
			),
			tournament,
			matchCollection: collection,
			matchInCollections: game.matchInCollections.where(
				"matchCollectionId",
				collection.id,
			),
			realMatches,
			realPlayerMatchStats,
			realTeamMemberships: picked(
				inSeasons((season) =>
					game.realTeamMemberships.where("seasonId", season),
				),
			),
			seasonPrices: picked(
				inSeasons((season) => game.seasonPrices.where("seasonId", season)),
			),
			gameweekPrices: picked(
				inSeasons((season) => game.gameweekPrices.where("seasonId", season)),
			),
			transferTotal: transfersOf(world, team).length,
			...(isEdit && terms(call, team, gameweek)),
			// Whoever takes part has it already, and brings friends.
			...(tournament.$private &&
				isInvited(call, tournament) && { token: invitation(tournament) }),
		},
		// Other rounds of the entry come when they are asked for.
		["fantasyTeams", "gameweeks"],
	);
}
