import type { Call } from "../frame/call";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { afford, cents, place } from "../wallet/bets";
import { keepLimit } from "../wallet/limits";
import { type Candidate, candidates, costOf, tenths } from "./candidates";
import { payBack } from "./closing";
import { storeLineUp } from "./fantasy-player-collections";
import { playersOf } from "./fantasy-players";
import type { FantasyTeam } from "./fantasy-teams";
import { forget, isForecast } from "./forecasts";
import { stageOf } from "./gameweeks";
import { isLegal, type Pick, picksOf, type SentLineUp } from "./line-ups";
import { invited, isFull, isInvited, isOffered } from "./lobby";
import { editableRound } from "./match-collections";
import { isFree, prizePool } from "./prizes";
import { redistribute } from "./scoring";
import { type TournamentTicket, ticketFor } from "./tournament-tickets";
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
	// Nobody forecasts what has begun.
	const lastRound = isForecast(tournament) ? 0 : (lateJoin ?? 0);
	const isOpen =
		(status === "waiting" && round === collection.gameweeks[0]) ||
		(status === "in_progress" && (round ?? 0) <= lastRound);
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

/**
 * What an entry costs somebody: whoever made equal tournaments pays for each of them, and a pick'em
 * ticket costs its price for each of its combinations.
 */
function priceOf(
	{ freeroll, buyIn, rake, userId, details, ...tournament }: Tournament,
	user: User,
	combinations = 1,
): { amount: number; rake: number } {
	const { copies = 1, $copyIds = [] } = tournament;
	// He enters those that there are: each takes its own price.
	const unmade = copies - $copyIds.length;
	const times = combinations * (userId === user.id ? unmade : 1);
	return isFree({ freeroll, details })
		? { amount: 0, rake: 0 }
		: { amount: cents(buyIn * times), rake: cents(rake * times) };
}

/** A ticket pays one entry: several combinations are more than that. */
const ticketOf = (
	world: World,
	tournament: Tournament,
	user: User,
	combinations = 1,
	taken?: ReadonlySet<TournamentTicket>,
): TournamentTicket | undefined =>
	combinations > 1 ? undefined : ticketFor(world, tournament, user, taken);

interface Registration {
	id?: number;
	uuid?: string;
	name?: string;
	funds?: number;
}

interface Entry extends Registration {
	picks: readonly Pick[];
	funds: number;
}

/** Stores an entry without its line-up or forecast. */
export function register(
	{ game, clock }: World,
	tournament: Tournament,
	user: User,
	{ id, funds, uuid, name = user.name }: Registration = {},
): FantasyTeam {
	return game.fantasyTeams.add({
		id: id ?? game.fantasyTeams.nextId,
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
}

/** Stores an entry with its line-up, from a round on. Thousands are made at the start. */
export function seat(
	world: World,
	tournament: Tournament,
	user: User,
	round: number,
	{ picks, ...entry }: Entry,
) {
	const { gameweeks } = world.game;
	const fantasyTeam = register(world, tournament, user, entry);
	const fantasyPlayerCollection = storeLineUp(world, tournament, picks);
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

/** Takes an entry's price, lets `store` keep it and tells everybody who is looking. */
function admit<T extends { fantasyTeam: FantasyTeam }>(
	world: World,
	tournament: Tournament,
	user: User,
	store: () => T,
	combinations?: number,
): T {
	const [payer] = world.wallet.users.where("uid", user.uid);
	const price = priceOf(tournament, user, combinations);
	const isPaid = payer && price.amount + price.rake > 0;
	const ticket = isPaid && ticketOf(world, tournament, user, combinations);
	if (isPaid) {
		place(world, payer, {
			game: "fantasy",
			pool: tournament.id,
			// A refused payment leaves no entry behind.
			uid: world.game.fantasyTeams.nextId,
			...price,
			ticket: ticket ? ticket.id : undefined,
		});
	}
	const stored = store();
	const { fantasyTeam } = stored;
	if (ticket) {
		ticket.fantasyTeamId = fantasyTeam.id;
		ticket.updatedAt = world.clock.time();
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
	return stored;
}

/** Stores an entry with its line-up, for its price. */
export function addTeam(
	world: World,
	tournament: Tournament,
	user: User,
	round: number,
	entry: Entry,
) {
	return admit(world, tournament, user, () => {
		const seated = seat(world, tournament, user, round, entry);
		seated.fantasyTeam.extra.joined_rounds = { [round]: true };
		return seated;
	});
}

/** Counts the entries anew, and what there is to win. */
export function recount({ game }: World, tournament: Tournament): void {
	const teams = game.fantasyTeams.where("tournamentId", tournament.id);
	tournament.fantasyTeamsCount = teams.length;
	tournament.entrantsCount = new Set(teams.map((team) => team.userId)).size;
	const paid = teams.reduce((sum, team) => sum + (team.$combinations ?? 1), 0);
	tournament.prizePoolAmount = prizePool(tournament, paid);
}

/** Refuses somebody who cannot pay all these entries together. */
function check(
	world: World,
	tournaments: Tournament[],
	user: User,
	combinations?: number,
): void {
	const [payer] = world.wallet.users.where("uid", user.uid);
	const taken = new Set<TournamentTicket>();
	let sum = 0;
	for (const tournament of tournaments) {
		const { amount, rake } = priceOf(tournament, user, combinations);
		const ticket = ticketOf(world, tournament, user, combinations, taken);
		if (tournament.ticketOnly && !ticket) refuse("tournament.ticket_only");
		if (!ticket) sum += amount + rake;
		else if (amount + rake > 0) taken.add(ticket);
	}
	if (!sum) return;
	if (!payer) refuse("bet.user.cant_afford");
	keepLimit(world, payer, sum);
	if (!afford(world, payer, sum)) refuse("bet.user.cant_afford");
}

interface Sent extends SentLineUp {
	fantasyTeam?: Partial<FantasyTeam> & { token?: string };
}

/** A first line-up with what it leaves over, if it is legal and within the budget. */
function lineUp(
	tournament: Tournament,
	players: Map<number, Candidate>,
	chosen: readonly Pick[],
): { picks: Pick[]; funds: number } {
	if (isForecast(tournament) || !isLegal(tournament, chosen, players)) {
		refuse("fantasy_team.invalid_lineup");
	}
	const funds = tenths(tournament.budget - costOf(chosen, players));
	if (funds < 0) refuse("fantasy_team.over_budget");
	const picks = chosen.map((pick) => ({
		...pick,
		$priceId: players.get(pick.realPlayerId)?.priceId,
	}));
	return { picks, funds };
}

/** The equal tournaments that somebody's entry goes into as well, as far as there is room. */
function copiesFor({ game }: World, tournament: Tournament, user: User) {
	if (tournament.userId !== user.id) return [];
	return (tournament.$copyIds ?? []).flatMap((id) => {
		const copy = game.tournaments.get(id);
		return copy?.status === "waiting" && !isFull(copy) ? [copy] : [];
	});
}

/** A new entry. */
export function enter(call: Call): object {
	const user = call.signedIn();
	const { world } = call;
	const sent = call.body as Sent;
	const { tournamentId, token, uuid, name } = sent.fantasyTeam ?? {};
	const tournament = world.game.tournaments.need(tournamentId);
	invited(call, tournament, token);
	const round = openingRound(world, tournament, user);
	const players = candidates(world, tournament, round);
	const copies = copiesFor(world, tournament, user);
	const entry = {
		...lineUp(tournament, players, picksOf(sent)),
		name: typeof name === "string" && name.trim() ? name : undefined,
	};
	check(world, [tournament, ...copies], user);
	const added = addTeam(world, tournament, user, round, { ...entry, uuid });
	for (const copy of copies) addTeam(world, copy, user, round, entry);
	const fantasyPlayers = playersOf(added.fantasyPlayerCollection);
	return { ...added, fantasyPlayers };
}

interface WithoutLineUp {
	/** Stores what the entry foretells. */
	keep: (team: FantasyTeam) => void;
	/** How many entries a pick'em ticket amounts to. */
	combinations?: number;
}

/** A new entry that foretells something. */
export function enterWithoutLineUp(
	call: Call,
	tournament: Tournament,
	{ keep, combinations }: WithoutLineUp,
): FantasyTeam {
	const user = call.signedIn();
	const { world, body } = call;
	// Forecasts and tickets are sent without an invitation: whoever has the link may take part.
	if (!isOffered(call, tournament)) refuse("tournament.not_found", {}, 404);
	openingRound(world, tournament, user);
	check(world, [tournament], user, combinations);
	const uuid = typeof body.uuid === "string" ? body.uuid : undefined;
	const store = () => {
		const fantasyTeam = register(world, tournament, user, { uuid });
		keep(fantasyTeam);
		return { fantasyTeam };
	};
	return admit(world, tournament, user, store, combinations).fantasyTeam;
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
	const ids = new Set([body.tournaments ?? []].flat().map(Number));
	const tournaments = [...ids].map((id) => game.tournaments.need(id));
	const entries = tournaments.map((tournament) => {
		if (!isInvited(call, tournament)) refuse("tournament.closed");
		const round = openingRound(world, tournament, user);
		const players = candidates(world, tournament, round);
		return { tournament, round, ...lineUp(tournament, players, $picks) };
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
	if (tournament.status === "closed") refuse("tournament.closed");
	payBack(world, team);
	for (const one of game.gameweeks.where("fantasyTeamId", team.id)) {
		game.gameweeks.remove(one);
	}
	forget(world, team);
	game.fantasyTeams.remove(team);
	recount(world, tournament);
	redistribute(world, tournament);
	world.toRoom(`fantasy#${tournament.id}`, "fantasy:disqualified", {
		fantasyTeam: { id: team.id },
	});
}
