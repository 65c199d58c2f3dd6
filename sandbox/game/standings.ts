/*
 * Ranks the entries of a tournament for one round and hands them out, either as a page of all that
 * match a search or as the asking user's own. Both paths sort through `ordered` and strip the
 * line-up ids with `row`. They also note the entries they send in `tournament.$watched`, a set
 * that only grows here. Entry and round travel as a pair until the answer splits them into
 * separate lists.
 */
import type { Call } from "../frame/call";
import type { Row } from "../frame/records";
import type { FantasyTeam } from "./fantasy-teams";
import { type Gameweek, stageOf } from "./gameweeks";
import { currentRound } from "./match-collections";
import type { Tournament } from "./tournaments";

interface Page {
	gameweeks: Partial<Gameweek>[];
	fantasyTeams: FantasyTeam[];
	users: Row<"game", "users">[];
	total: number;
}

/** An entry's round without the line-up, which stays hidden until it is asked for. */
function row(gameweek: Gameweek): Partial<Gameweek> {
	// The rest pattern builds a new object, so the stored round keeps both ids.
	const {
		fantasyPlayerCollectionId: _,
		previousCollectionId: __,
		...open
	} = gameweek;
	return open;
}

/** Live messages carry only what somebody has on the screen. */
export function watch(tournament: Tournament, teams: FantasyTeam[]): void {
	tournament.$watched ??= new Set();
	for (const team of teams) tournament.$watched.add(team.id);
}

function roundOf(call: Call, tournament: Tournament): number {
	const { matchCollections } = call.world.game;
	const collection = matchCollections.need(tournament.matchCollectionId);
	return call.number("round") ?? currentRound(call.world, collection);
}

/** Entries in the order of the chosen score, each with its round. */
function ordered(
	call: Call,
	tournament: Tournament,
	teams: FantasyTeam[],
): [FantasyTeam, Gameweek | undefined][] {
	const { game } = call.world;
	const round = roundOf(call, tournament);
	const rounds = new Map<number, Gameweek>();
	// An entry without a row for this round is missing from the map, so it counts as 0 in
	// `round_score` and is paired with undefined.
	for (const one of game.gameweeks.where("tournamentId", tournament.id)) {
		if (one.gameweek === round) rounds.set(one.fantasyTeamId, one);
	}
	const stage = stageOf(tournament, round);
	const points: Record<string, (team: FantasyTeam) => number> = {
		round_score: (team) => rounds.get(team.id)?.score ?? 0,
		stage_score: (team) => team.extra.stages?.[stage ?? 0] ?? 0,
		score: (team) => team.score,
	};
	const by = points[call.text("order") ?? "score"] ?? points.score;
	// Equal points fall back to the lower id, so ties keep their place from page to page: 50
	// points for ids 7 and 3 and 60 for id 9 give 9, 3, 7.
	return teams
		.map((team) => ({ team, points: by?.(team) ?? 0 }))
		.sort((a, b) => b.points - a.points || a.team.id - b.team.id)
		.map(({ team }) => [team, rounds.get(team.id)]);
}

/** One page of a tournament's entries. */
export function standings(call: Call, tournament: Tournament, size = 20): Page {
	const { game } = call.world;
	const search = (call.text("search") ?? "").toLowerCase();
	const teams = game.fantasyTeams
		.where("tournamentId", tournament.id)
		.filter(
			({ name, userId }) =>
				!search ||
				name.toLowerCase().includes(search) ||
				game.users.need(userId).name.toLowerCase().includes(search),
		);
	const page = call.page(ordered(call, tournament, teams), size);
	const fantasyTeams = page.map(([team]) => team);
	watch(tournament, fantasyTeams);
	const owners = new Set(fantasyTeams.map((team) => team.userId));
	// `gameweeks` can be shorter than `fantasyTeams`, so the two must not be matched by index.
	// `total` counts every entry that passed the search, not just this page.
	return {
		gameweeks: page.flatMap(([, gameweek]) =>
			gameweek ? [row(gameweek)] : [],
		),
		fantasyTeams,
		users: [...owners].map((id) => game.users.need(id)),
		total: teams.length,
		...(tournament.details.dummy && {
			qualifiers: fantasyTeams.map(({ userId }) => ({
				user: { name: game.users.need(userId).name },
			})),
		}),
	};
}

/** The asking user's own entries in a round. */
export function ownRows(call: Call, tournament: Tournament): object {
	const own = call.world.game.fantasyTeams
		.where("tournamentId", tournament.id)
		.filter((team) => team.userId === call.user?.id);
	const rows = ordered(call, tournament, own);
	watch(tournament, own);
	return {
		fantasyTeams: rows.map(([team]) => team),
		gameweeks: rows.flatMap(([, gameweek]) =>
			gameweek ? [row(gameweek)] : [],
		),
	};
}
