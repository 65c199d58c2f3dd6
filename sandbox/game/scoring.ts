import type { Step } from "../frame/part";
import type { World } from "../frame/world";
import type { FantasyTeam } from "./fantasy-teams";
import { counterFor } from "./forecast-points";
import { isForecast } from "./forecasts";
import { Form, OVER } from "./form";
import { captainBonus, factorOf, sportOf } from "./game-types";
import {
	exchanged,
	fielded,
	type GameweekSubstitution,
	substitute,
} from "./gameweek-substitutions";
import { type Gameweek, gameweekIn, stageOf, stagesOf } from "./gameweeks";
import { matchesIn, startedRounds } from "./match-collections";
import { prizes } from "./prizes";
import type { Tournament } from "./tournaments";

interface LiveData {
	realMatches?: { id: number }[];
	realPlayerMatchStats?: { id?: number; realMatchId?: number }[];
}

/** Remembers which rounds of which tournaments a live message concerns. */
export function noteLive(world: World, data: LiveData): void {
	const { game } = world;
	const matches = new Set<number>();
	for (const { id } of data.realMatches ?? []) matches.add(id);
	for (const stat of data.realPlayerMatchStats ?? []) {
		const known = stat.id ? game.realPlayerMatchStats.get(stat.id) : undefined;
		const id = stat.realMatchId ?? known?.realMatchId;
		if (id) matches.add(id);
	}
	for (const id of matches) {
		for (const link of game.matchInCollections.where("realMatchId", id)) {
			const round = link.gameweek ?? game.realMatches.need(id).gameweek;
			const key = link.matchCollectionId;
			for (const one of game.tournaments.where("matchCollectionId", key)) {
				one.$stale ??= new Set();
				one.$stale.add(round);
			}
		}
	}
}

/** Starts and ends tournaments with the clock, and ranks those with new points. */
export function advance(world: World, { now }: Step): void {
	const { game } = world;
	for (const tournament of game.tournaments) {
		const { status, matchCollectionId } = tournament;
		// A match's players are done once it is confirmed, which may come after its end.
		const isSettling = status === "pending_confirmation" && tournament.$stale;
		if (status !== "waiting" && status !== "in_progress" && !isSettling)
			continue;
		const collection = game.matchCollections.need(matchCollectionId);
		if (status === "waiting") {
			if (Date.parse(collection.startTime) > now) continue;
			tournament.status = "in_progress";
		}
		const changed = catchUp(world, tournament);
		if (!changed) continue;
		const isOver = matchesIn(world, collection).every((match) =>
			OVER.includes(match.status),
		);
		if (isOver) tournament.status = "pending_confirmation";
		announce(world, tournament, changed, tournament.status !== status);
	}
}

/**
 * Counts the rounds with new points, and takes the entries into those that have begun. A round may
 * bring points after the next one has begun, and a jump of the clock may begin several.
 */
export function catchUp(
	world: World,
	tournament: Tournament,
): Changed | undefined {
	const { $stale: stale, $opened: opened = 0 } = tournament;
	const collection = world.game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const rounds = startedRounds(world, collection);
	const last = rounds.at(-1) ?? 0;
	const due = rounds.filter((round) => round > opened || stale?.has(round));
	// Who plays in a coming round is points to those who foretold it.
	const hasNews = isForecast(tournament) && stale !== undefined;
	if (!due.length && !hasNews) return undefined;
	// The standings are those of the last round, whichever has changed.
	if (due.at(-1) !== last) due.push(last);
	const changed: Changed = {
		gameweeks: new Set(),
		fantasyTeams: new Set(),
		substitutions: [],
	};
	if (isForecast(tournament)) rankForecasts(world, tournament, changed);
	else
		for (const round of due) {
			if (round > opened) openRound(world, tournament, round);
			rank(world, tournament, round, changed);
		}
	tournament.$stale = undefined;
	tournament.$opened = last;
	return changed;
}

/** Takes the entries into a round that has begun. */
function openRound(world: World, tournament: Tournament, round: number): void {
	const { game } = world;
	for (const team of game.fantasyTeams.where("tournamentId", tournament.id)) {
		const gameweek = gameweekIn(world, tournament, team, round);
		// Before his first round nobody has a rank.
		if (gameweek?.previousCollectionId) {
			gameweek.extra.rankBefore = team.rank ?? undefined;
		}
	}
}

interface Changed {
	gameweeks: Set<Gameweek>;
	fantasyTeams: Set<FantasyTeam>;
	substitutions: GameweekSubstitution[];
}

/** Works out scores, ranks and prizes as they are after a round. */
function rank(
	world: World,
	tournament: Tournament,
	round: number,
	changed: Changed,
): void {
	const { game } = world;
	const form = new Form(world, tournament, round);
	const bonus = captainBonus(sportOf(tournament.gameType)) - 1;
	const inRound = game.gameweeks
		.where("tournamentId", tournament.id)
		.filter((gameweek) => gameweek.gameweek === round);
	for (const gameweek of inRound) {
		const { score, activePlayersCount, finishedPlayersCount } = gameweek;
		const substitutions = substitute(world, gameweek, form);
		scoreUp(world, gameweek, form, bonus);
		changed.substitutions.push(...substitutions);
		if (
			substitutions.length ||
			gameweek.score !== score ||
			gameweek.activePlayersCount !== activePlayersCount ||
			gameweek.finishedPlayersCount !== finishedPlayersCount
		)
			changed.gameweeks.add(gameweek);
	}
	places(
		inRound,
		(one) => one.score,
		(one, place) => {
			// Others' points may move those who have no new ones.
			if (one.roundRank !== place) changed.gameweeks.add(one);
			one.roundRank = place;
		},
	);
	for (const { fantasyTeamId } of inRound) {
		let sum = 0;
		for (const one of game.gameweeks.where("fantasyTeamId", fantasyTeamId)) {
			if (one.gameweek > round) break;
			one.extra.scoreBefore = sum;
			sum += one.score - one.transferPenalty;
		}
		game.fantasyTeams.need(fantasyTeamId).score = sum;
	}
	const teams = [...game.fantasyTeams.where("tournamentId", tournament.id)];
	rankStage(world, tournament, round, teams);
	award(tournament, teams, changed);
}

/** Counts what entries without a line-up have foretold. */
function rankForecasts(
	world: World,
	tournament: Tournament,
	changed: Changed,
): void {
	const count = counterFor(world, tournament);
	const teams = [
		...world.game.fantasyTeams.where("tournamentId", tournament.id),
	];
	for (const team of teams) {
		const { score, extra } = count(team);
		const before = JSON.stringify([team.score, team.extra]);
		Object.assign(team, { score, extra: { ...team.extra, ...extra } });
		if (JSON.stringify([team.score, team.extra]) !== before)
			changed.fantasyTeams.add(team);
	}
	award(tournament, teams, changed);
}

/** Works out places and prizes anew, from the scores as they stand. Before the start there are none. */
export function redistribute({ game }: World, tournament: Tournament): void {
	const { status } = tournament;
	if (status !== "in_progress" && status !== "pending_confirmation") return;
	const teams = [...game.fantasyTeams.where("tournamentId", tournament.id)];
	award(tournament, teams, { fantasyTeams: new Set() });
}

/** Gives the entries their places and prizes. */
function award(
	tournament: Tournament,
	teams: FantasyTeam[],
	changed: Pick<Changed, "fantasyTeams">,
): void {
	const most = teams.reduce((best, { score }) => Math.max(best, score), 0);
	const factor = isForecast(tournament)
		? 1
		: factorOf(sportOf(tournament.gameType));
	const won = prizes(tournament, most / factor);
	places(
		teams,
		(team) => team.score,
		(team, place, tied) => {
			const shared = won.slice(place - 1, place - 1 + tied);
			const sum = shared.reduce((one, other) => one + other, 0);
			// Whole cents: what they leave over nobody gets.
			const payout = Math.floor(Math.round(sum * 100) / tied) / 100;
			if (team.rank !== place || team.payout !== payout) {
				changed.fantasyTeams.add(team);
			}
			Object.assign(team, { rank: place, payout });
		},
	);
}

/** The entries' points since the stage began, and their places by them. */
function rankStage(
	{ game }: World,
	tournament: Tournament,
	round: number,
	teams: FantasyTeam[],
): void {
	const last = stageOf(tournament, round);
	if (!last) return;
	const stages = stagesOf(tournament);
	const before = stages[stages.indexOf(last) - 1] ?? 0;
	// The client shows these as they come, without the sport's factor.
	const factor = factorOf(sportOf(tournament.gameType));
	const points = new Map<FantasyTeam, number>();
	for (const team of teams) {
		const first = game.gameweeks
			.where("fantasyTeamId", team.id)
			.find(({ gameweek }) => gameweek > before && gameweek <= round);
		const score = first ? team.score - (first.extra.scoreBefore ?? 0) : 0;
		points.set(team, score / factor);
	}
	places(
		[...teams],
		(team) => points.get(team) ?? 0,
		({ extra }, place) => {
			extra.stageRanks = { ...extra.stageRanks, [last]: place };
		},
	);
	for (const [{ extra }, score] of points)
		extra.stages = { ...extra.stages, [last]: score };
}

function scoreUp(
	world: World,
	gameweek: Gameweek,
	form: Form,
	bonus: number,
): void {
	const team = fielded(world, gameweek);
	const sum = team.reduce((all, player) => all + form.points(player), 0);
	const holder = (role: string) => team.find((one) => one.captaincy === role);
	const captain = holder("captain");
	// The vice captain stands in for a captain who has not played.
	const leader =
		captain && form.hasPlayed(captain) ? captain : holder("vice_captain");
	const extra = leader ? form.points(leader) * bonus : 0;
	gameweek.score = Math.round(sum + extra);
	const progress = team.map((one) => form.progress(one));
	const count = (state: string) =>
		progress.filter((one) => one === state).length;
	gameweek.activePlayersCount = count("active");
	gameweek.finishedPlayersCount = count("done");
}

/** Gives each row its place, the most points first; equal rows share the best of theirs. */
function places<T>(
	rows: T[],
	points: (row: T) => number,
	give: (row: T, place: number, tied: number) => void,
): void {
	rows.sort((one, other) => points(other) - points(one));
	for (let first = 0; first < rows.length; ) {
		const score = points(rows[first] as T);
		let next = first + 1;
		while (next < rows.length && points(rows[next] as T) === score) next++;
		for (const row of rows.slice(first, next)) {
			give(row, first + 1, next - first);
		}
		first = next;
	}
}

/** Tells the tournament's room, of those entries that somebody has on the screen or that share a place with them. */
function announce(
	world: World,
	tournament: Tournament,
	changed: Changed,
	hasNewStatus: boolean,
): void {
	const { game } = world;
	const { id, status, $watched, $opened } = tournament;
	const teams = new Set(changed.fantasyTeams);
	for (const { fantasyTeamId } of changed.gameweeks) {
		teams.add(game.fantasyTeams.need(fantasyTeamId));
	}
	const places = new Set(
		[...($watched ?? [])].map((one) => game.fantasyTeams.get(one)?.rank),
	);
	const shown = [...teams].filter(({ rank }) => places.has(rank));
	if (!shown.length && !hasNewStatus) return;
	const gameweeks = shown.flatMap((team) =>
		game.gameweeks
			.where("fantasyTeamId", team.id)
			.filter((one) => one.gameweek === $opened || changed.gameweeks.has(one)),
	);
	const told = new Set(gameweeks.map((one) => one.id));
	const gameweekSubstitutions = changed.substitutions.filter((one) =>
		told.has(one.gameweekId),
	);
	world.toRoom(`fantasy#${id}`, "fantasy:live", {
		tournaments: [{ id, status }],
		fantasyTeams: shown.map(({ id, rank, score, payout, extra }) => ({
			id,
			rank,
			score,
			payout,
			...((extra.stages || extra.group !== undefined) && { extra }),
		})),
		gameweeks: gameweeks.map(
			({ id, score, roundRank, finishedPlayersCount, activePlayersCount }) => ({
				id,
				score,
				roundRank,
				finishedPlayersCount,
				activePlayersCount,
			}),
		),
		...(gameweekSubstitutions.length && {
			gameweekSubstitutions,
			fantasyPlayers: gameweekSubstitutions.flatMap((one) =>
				exchanged(world, one),
			),
		}),
	});
}
