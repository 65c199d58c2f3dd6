import type { Call } from "../frame/call";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { afford, betFor, place, refund } from "../wallet/bets";
import { playersOf } from "./fantasy-players";
import type { FantasyTeam } from "./fantasy-teams";
import { stageOf } from "./gameweeks";
import {
	type Candidate,
	candidates,
	costOf,
	isLegal,
	type Pick,
} from "./line-ups";
import { isInvited } from "./lobby";
import { editableRound } from "./match-collections";
import { prizePool } from "./prizes";
import type { Tournament } from "./tournaments";

type User = Row<"game", "users">;

/** Refuses an entry that the tournament does not take; gives the round in which it begins. */
function openingRound(
	world: World,
	tournament: Tournament,
	user: User,
): number {
	const { game } = world;
	const { status, suspended, lateJoin, maxFantasyTeams } = tournament;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const round = editableRound(world, collection);
	const isOpen =
		(status === "waiting" && round === collection.gameweeks[0]) ||
		(status === "in_progress" && (round ?? 0) <= (lateJoin ?? 0));
	if (suspended || !round || !isOpen) return refuse("tournament.closed");
	const teams = game.fantasyTeams.where("tournamentId", tournament.id);
	if (maxFantasyTeams && teams.length >= maxFantasyTeams) {
		refuse("tournament.full");
	}
	const own = teams.filter((team) => team.userId === user.id);
	const most = tournament.maxFantasyTeamsPerUser;
	if (most && own.length >= most) refuse("tournament.too_many_entries");
	return round;
}

/** A ticket of the user that pays an entry. */
function ticketFor({ game }: World, tournament: Tournament, user: User) {
	const { seasonIds } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	return game.tournamentTickets.where("$userId", user.id).find((ticket) => {
		if (ticket.fantasyTeamId) return false;
		if (ticket.tournamentId) return ticket.tournamentId === tournament.id;
		const { buyIn, seasonId } = ticket;
		const isHere = !seasonId || seasonIds.includes(seasonId);
		return buyIn === tournament.buyIn && isHere;
	});
}

const costOfEntry = ({ freeroll, buyIn, rake }: Tournament) =>
	freeroll ? 0 : buyIn + rake;

interface Entry {
	uuid?: string;
	name?: string;
	picks: readonly Pick[];
	funds: number;
}

/** Stores an entry with its line-up, from a round on. Thousands are made at the start. */
export function seat(
	{ game, clock }: World,
	tournament: Tournament,
	user: User,
	round: number,
	{ picks, funds, uuid, name = user.name }: Entry,
) {
	const { fantasyTeams, fantasyPlayerCollections, gameweeks } = game;
	const fantasyTeam = fantasyTeams.add({
		id: fantasyTeams.nextId,
		uuid,
		name,
		userId: user.id,
		tournamentId: tournament.id,
		rank: null,
		score: 0,
		payout: 0,
		funds,
		createdAt: clock.time(),
		extra: {},
	});
	const fantasyPlayerCollection = fantasyPlayerCollections.add({
		id: fantasyPlayerCollections.nextId,
		gameType: tournament.gameType,
		substitutes: tournament.substitutes,
		goalkeeperSubstitutes: tournament.goalkeeperSubstitutes,
		maxPlayersPerTeam: tournament.maxPlayersPerTeam,
		captains: tournament.captains,
		$picks: picks,
	});
	const gameweek = gameweeks.add({
		id: gameweeks.nextId,
		gameweek: round,
		fantasyTeamId: fantasyTeam.id,
		tournamentId: tournament.id,
		fantasyPlayerCollectionId: fantasyPlayerCollection.id,
		previousCollectionId: null,
		score: 0,
		transferPenalty: 0,
		roundRank: null,
		finishedPlayersCount: 0,
		activePlayersCount: 0,
		extra: { stage: stageOf(tournament, round) },
	});
	return { fantasyTeam, gameweek, fantasyPlayerCollection };
}

/** Stores an entry, takes its price and tells everybody who is looking. */
export function addTeam(
	world: World,
	tournament: Tournament,
	user: User,
	round: number,
	entry: Entry,
) {
	const seated = seat(world, tournament, user, round, entry);
	const { fantasyTeam } = seated;
	fantasyTeam.extra.joined_rounds = { [round]: true };
	const [payer] = world.wallet.users.where("uid", user.uid);
	const ticket = ticketFor(world, tournament, user);
	if (payer && costOfEntry(tournament)) {
		place(world, payer, {
			game: "fantasy",
			pool: tournament.id,
			uid: fantasyTeam.id,
			amount: tournament.buyIn,
			rake: tournament.rake,
			ticket: ticket?.id,
		});
		if (ticket) {
			ticket.fantasyTeamId = fantasyTeam.id;
			ticket.updatedAt = world.clock.time();
		}
	}
	recount(world, tournament);
	const { id, fantasyTeamsCount, prizePoolAmount } = tournament;
	const { name } = fantasyTeam;
	world.toRoom(`fantasy#${id}`, "fantasy:participate", {
		fantasyTeam: {
			id: fantasyTeam.id,
			tournamentId: id,
			userId: user.id,
			name,
		},
		tournament: { id, fantasyTeamsCount, prizePoolAmount },
		users: [{ id: user.id, uid: user.uid, name: user.name }],
	});
	return seated;
}

export function recount({ game }: World, tournament: Tournament): void {
	const teams = game.fantasyTeams.where("tournamentId", tournament.id);
	tournament.fantasyTeamsCount = teams.length;
	tournament.entrantsCount = new Set(teams.map((team) => team.userId)).size;
	tournament.prizePoolAmount = prizePool(tournament);
}

/** Refuses somebody who cannot pay so many entries. */
function check(world: World, tournaments: Tournament[], user: User): void {
	const [payer] = world.wallet.users.where("uid", user.uid);
	let price = 0;
	for (const tournament of tournaments) {
		const ticket = ticketFor(world, tournament, user);
		if (tournament.ticketOnly && !ticket) refuse("tournament.ticket_only");
		if (!ticket) price += costOfEntry(tournament);
	}
	if (price && !(payer && afford(world, payer, price))) {
		refuse("bet.user.cant_afford");
	}
}

interface Sent {
	fantasyTeam?: Partial<FantasyTeam> & { token?: string };
	fantasyPlayerCollection?: { fantasyPlayersAttributes?: Partial<Pick>[] };
}

/** The line-up as it was sent, if it is legal and within the budget. */
function lineUp(
	tournament: Tournament,
	players: Map<number, Candidate>,
	sent: Sent,
): { picks: Pick[]; funds: number } {
	const attributes =
		sent.fantasyPlayerCollection?.fantasyPlayersAttributes ?? [];
	const picks = attributes.map((one) => ({
		realPlayerId: Number(one.realPlayerId),
		realTeamId: Number(one.realTeamId),
		position: String(one.position),
		benchPosition: String(one.benchPosition ?? "field"),
		captaincy: String(one.captaincy ?? "non_captain"),
	}));
	if (!isLegal(tournament, picks, players)) {
		refuse("fantasy_team.invalid_lineup");
	}
	const funds = Math.round((tournament.budget - costOf(picks, players)) * 10);
	if (funds < 0) refuse("fantasy_team.over_budget");
	return { picks, funds: funds / 10 };
}

/** A new entry. */
export function enter(call: Call): object {
	const user = call.signedIn();
	if (call.is("admin", "affiliate")) refuse("user.not_allowed", {}, 403);
	const { world } = call;
	const sent = call.body as Sent;
	const { tournamentId, token, uuid, name } = sent.fantasyTeam ?? {};
	const tournament = world.game.tournaments.need(tournamentId);
	if (!isInvited(call, tournament, token)) {
		refuse("tournament.private", { reason: "invalid_share_token" }, 403);
	}
	const round = openingRound(world, tournament, user);
	const players = candidates(world, tournament, round);
	const team = lineUp(tournament, players, sent);
	check(world, [tournament], user);
	const added = addTeam(world, tournament, user, round, {
		...team,
		uuid,
		name: typeof name === "string" && name.trim() ? name : undefined,
	});
	const fantasyPlayers = playersOf(added.fantasyPlayerCollection);
	return { ...added, fantasyPlayers };
}

/** The same line-up in more tournaments: all of them, or none. */
export function enterMany(call: Call): void {
	const user = call.signedIn();
	const { world, body } = call;
	const { game } = world;
	const team = game.fantasyTeams.need(call.id);
	if (team.userId !== user.id) refuse("user.not_allowed", {}, 403);
	const last = game.gameweeks.where("fantasyTeamId", team.id).at(-1);
	const { $picks } = game.fantasyPlayerCollections.need(
		last?.fantasyPlayerCollectionId,
	);
	const ids = Array.isArray(body.tournaments) ? body.tournaments : [];
	const tournaments = ids.map((id) => game.tournaments.need(Number(id)));
	const entries = tournaments.map((tournament) => {
		if (!isInvited(call, tournament)) refuse("tournament.closed");
		const round = openingRound(world, tournament, user);
		const players = candidates(world, tournament, round);
		const fantasyPlayersAttributes = [...$picks];
		const sent = { fantasyPlayerCollection: { fantasyPlayersAttributes } };
		return { tournament, round, ...lineUp(tournament, players, sent) };
	});
	check(world, tournaments, user);
	for (const { tournament, round, ...entry } of entries) {
		addTeam(world, tournament, user, round, entry);
	}
}

/** Takes an entry out and pays it back. */
export function takeOut(call: Call): void {
	const user = call.signedIn();
	const { world } = call;
	const { game } = world;
	const team = game.fantasyTeams.need(call.id);
	const tournament = game.tournaments.need(team.tournamentId);
	const runsIt = tournament.userId === user.id && tournament.buyIn === 0;
	if (!runsIt) call.only("admin");
	const bet = betFor(world, "fantasy", team.id);
	if (bet) refund(world, bet);
	for (const one of game.gameweeks.where("fantasyTeamId", team.id)) {
		game.gameweeks.remove(one);
	}
	game.fantasyTeams.remove(team);
	recount(world, tournament);
	world.toRoom(`fantasy#${tournament.id}`, "fantasy:disqualified", {
		fantasyTeam: { id: team.id },
	});
}
