import type { Step } from "../frame/part";
import type { World } from "../frame/world";
import type { FantasyTeam } from "./fantasy-teams";
import { captainBonus, factorOf, sportOf } from "./game-types";
import { type Gameweek, stageOf, stagesOf } from "./gameweeks";
import { matchesIn, startedRound } from "./match-collections";
import { prizes } from "./prizes";
import type { Tournament } from "./tournaments";

/** How a player has done in a round. */
interface Form {
	/** Times the sport's factor. */
	points: number;
	state: "playing" | "finished" | "waiting";
}

const OVER = ["ended", "confirmed", "cancelled"];

interface LiveData {
	realMatches?: { id: number }[];
	realPlayerMatchStats?: { id?: number; realMatchId?: number }[];
}

/** Remembers which tournaments a live message concerns. */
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
			const key = link.matchCollectionId;
			for (const one of game.tournaments.where("matchCollectionId", key)) {
				one.$stale = true;
			}
		}
	}
}

/** Starts and ends tournaments with the clock, and ranks those with new points. */
export function advance(world: World, { now }: Step): void {
	const { game } = world;
	for (const tournament of game.tournaments) {
		const { status, matchCollectionId } = tournament;
		if (status !== "waiting" && status !== "in_progress") continue;
		const collection = game.matchCollections.need(matchCollectionId);
		if (status === "waiting") {
			if (Date.parse(collection.startTime) > now) continue;
			tournament.status = "in_progress";
			tournament.$stale = true;
		}
		const round = startedRound(world, collection);
		if (openRound(world, tournament, round)) tournament.$stale = true;
		if (!tournament.$stale) continue;
		tournament.$stale = false;
		const changed = rank(world, tournament, round);
		const isOver = matchesIn(world, collection).every((match) =>
			OVER.includes(match.status),
		);
		if (isOver) tournament.status = "pending_confirmation";
		announce(world, tournament, changed, round, tournament.status !== status);
	}
}

/** Takes the entries into a round that has begun; false when they are there already. */
export function openRound(
	{ game }: World,
	tournament: Tournament,
	round: number,
): boolean {
	const teams = game.fantasyTeams.where("tournamentId", tournament.id);
	let isNew = false;
	for (const team of teams) {
		const before = game.gameweeks.where("fantasyTeamId", team.id).at(-1);
		if (!before || before.gameweek >= round) continue;
		isNew = true;
		game.gameweeks.add({
			gameweek: round,
			fantasyTeamId: team.id,
			tournamentId: tournament.id,
			fantasyPlayerCollectionId: before.fantasyPlayerCollectionId,
			previousCollectionId: before.fantasyPlayerCollectionId,
			score: 0,
			transferPenalty: 0,
			roundRank: null,
			finishedPlayersCount: 0,
			activePlayersCount: 0,
			extra: {
				stage: stageOf(tournament, round),
				rankBefore: team.rank ?? undefined,
				scoreBefore: team.score,
			},
		});
	}
	return isNew;
}

/** The points of everybody who plays in a round. */
export function formOf(
	world: World,
	tournament: Tournament,
	round: number,
): Map<number, Form> {
	const { game } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const forms = new Map<number, Form>();
	for (const match of matchesIn(world, collection, round)) {
		if (match.status === "pending") continue;
		const isOn = match.status === "live" || match.status === "paused";
		const stats = game.realPlayerMatchStats.where("realMatchId", match.id);
		for (const { realPlayerId, totalPoints } of stats) {
			const form = forms.get(realPlayerId);
			const points = totalPoints + (form?.points ?? 0);
			const state = isOn || form?.state === "playing" ? "playing" : "finished";
			forms.set(realPlayerId, { points, state });
		}
	}
	return forms;
}

/** The clubs that play in a round, or have yet to. */
function clubsAtWork(
	world: World,
	tournament: Tournament,
	round: number,
): Set<number> {
	const { matchCollections } = world.game;
	const collection = matchCollections.need(tournament.matchCollectionId);
	return new Set(
		matchesIn(world, collection, round)
			.filter(({ status }) => !OVER.includes(status))
			.flatMap((match) => match.realTeamIds),
	);
}

interface Changed {
	gameweeks: Gameweek[];
	fantasyTeams: FantasyTeam[];
}

/** Works out scores, ranks and prizes after a round's points have changed. */
export function rank(
	world: World,
	tournament: Tournament,
	round: number,
): Changed {
	const { game } = world;
	const forms = formOf(world, tournament, round);
	const atWork = clubsAtWork(world, tournament, round);
	const bonus = captainBonus(sportOf(tournament.gameType)) - 1;
	const changed: Changed = { gameweeks: [], fantasyTeams: [] };
	const inRound: Gameweek[] = [];
	for (const gameweek of game.gameweeks.where("tournamentId", tournament.id)) {
		if (gameweek.gameweek !== round) continue;
		inRound.push(gameweek);
		const { score, activePlayersCount, finishedPlayersCount } = gameweek;
		scoreUp(world, gameweek, forms, atWork, bonus);
		if (
			gameweek.score !== score ||
			gameweek.activePlayersCount !== activePlayersCount ||
			gameweek.finishedPlayersCount !== finishedPlayersCount
		)
			changed.gameweeks.push(gameweek);
	}
	places(
		inRound,
		(one) => one.score,
		(one, place) => {
			one.roundRank = place;
		},
	);
	for (const gameweek of inRound) {
		const team = game.fantasyTeams.need(gameweek.fantasyTeamId);
		team.score =
			(gameweek.extra.scoreBefore ?? 0) +
			gameweek.score -
			gameweek.transferPenalty;
	}
	const teams = [...game.fantasyTeams.where("tournamentId", tournament.id)];
	rankStage(world, tournament, round, teams);
	const won = prizes(tournament);
	places(
		teams,
		(team) => team.score,
		(team, place, tied) => {
			const shared = won.slice(place - 1, place - 1 + tied);
			const sum = shared.reduce((one, other) => one + other, 0);
			const payout = Math.floor((sum / tied) * 100) / 100;
			if (team.rank !== place || team.payout !== payout) {
				changed.fantasyTeams.push(team);
			}
			Object.assign(team, { rank: place, payout });
		},
	);
	return changed;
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
			.find(({ gameweek }) => gameweek > before);
		points.set(team, (team.score - (first?.extra.scoreBefore ?? 0)) / factor);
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
	{ game }: World,
	gameweek: Gameweek,
	forms: Map<number, Form>,
	atWork: Set<number>,
	bonus: number,
): void {
	const { $picks } = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	let score = 0;
	let playing = 0;
	let finished = 0;
	let captain: Form | undefined;
	let vice: Form | undefined;
	for (const pick of $picks) {
		const { realPlayerId, realTeamId, benchPosition, captaincy } = pick;
		if (benchPosition !== "field") continue;
		const form = forms.get(realPlayerId);
		// Who was left out is done as well when his club is.
		if (form?.state === "playing") playing++;
		else if (!atWork.has(realTeamId)) finished++;
		if (!form) continue;
		score += form.points;
		if (captaincy === "captain") captain = form;
		else if (captaincy === "vice_captain") vice = form;
	}
	// The vice captain stands in for a captain who does not play.
	score += ((captain ?? vice)?.points ?? 0) * bonus;
	gameweek.score = Math.round(score);
	gameweek.activePlayersCount = playing;
	gameweek.finishedPlayersCount = finished;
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

/** Tells the tournament's room, of those entries that somebody has on the screen. */
function announce(
	world: World,
	tournament: Tournament,
	changed: Changed,
	round: number,
	hasNewStatus: boolean,
): void {
	const { game } = world;
	const { id, status, $watched } = tournament;
	const teams = new Set(changed.fantasyTeams);
	for (const { fantasyTeamId } of changed.gameweeks) {
		teams.add(game.fantasyTeams.need(fantasyTeamId));
	}
	const shown = [...teams].filter((team) => $watched?.has(team.id));
	if (!shown.length && !hasNewStatus) return;
	const gameweeks = shown.flatMap((team) =>
		game.gameweeks
			.where("fantasyTeamId", team.id)
			.filter((one) => one.gameweek === round),
	);
	world.toRoom(`fantasy#${id}`, "fantasy:live", {
		tournaments: [{ id, status }],
		fantasyTeams: shown.map(({ id, rank, score, payout, extra }) => ({
			id,
			rank,
			score,
			payout,
			...(extra.stages && { extra }),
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
	});
}
