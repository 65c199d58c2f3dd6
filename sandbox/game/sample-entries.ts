import { DAY, HOUR } from "../frame/clock";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { cents, move } from "../wallet/bets";
import { type Candidate, candidates, costOf, tenths } from "./candidates";
import { payBack, payOut } from "./closing";
import { draft } from "./drafts";
import { planLineUp } from "./editing";
import { addTeam, recount } from "./entering";
import type { FantasyTeam } from "./fantasy-teams";
import { Form } from "./form";
import { gameweekIn } from "./gameweeks";
import type { Pick } from "./line-ups";
import { startedRounds } from "./match-collections";
import { isFree } from "./prizes";
import { placeBets } from "./sample-bets";
import { forecast } from "./sample-forecasts";
import { play } from "./sample-tournaments";
import { person } from "./tournament-tickets";
import type { Tournament } from "./tournaments";
import { paidFor } from "./transfers";

type User = Row<"game", "users">;

const MARCUS = 3;

/** What the people one can sign in as take part in: sport, status, price. */
const ENTRIES: Record<number, [string, Tournament["status"], number][]> = {
	// Anna
	5: [
		["cricket", "in_progress", 5],
		["cricket", "in_progress", 0],
		["cricket", "waiting", 0],
		["football", "waiting", 0],
		["football", "closed", 5],
		["cricket", "closed", 10],
		["hockey", "in_progress", 0],
	],
	[MARCUS]: [
		["cricket", "in_progress", 25],
		["cricket", "in_progress", 10],
		["cricket", "waiting", 20],
		["cricket", "closed", 5],
		["football", "in_progress", 25],
		["football", "in_progress", 5],
		["football", "waiting", 10],
		["football", "closed", 10],
		["football", "cancelled", 2],
		["football", "pending_confirmation", 5],
		["basket", "in_progress", 5],
		["cycling", "waiting", 0],
	],
	// Ella
	2: [["cricket", "waiting", 0]],
};

/**
 * Enters somebody as if he had done it before the start, and takes it to today. He plays `wanted`
 * where it is given, else any line-up.
 */
function join(
	world: World,
	user: User,
	tournament: Tournament,
	wanted?: readonly Pick[],
): void {
	const { game, clock } = world;
	const { startTime, gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const [round = 1] = gameweeks;
	const random = world.random(`${user.name} ${tournament.id}`);
	const entered = Math.min(Date.parse(startTime), clock.now()) - 5 * HOUR;
	let team: FantasyTeam | undefined;
	clock.at(entered, () => {
		const players = candidates(world, tournament, round);
		const picks = wanted
			? wanted.map((pick) => ({
					...pick,
					$priceId: players.get(pick.realPlayerId)?.priceId,
				}))
			: draft(tournament, players, random);
		if (!picks) return;
		const funds = tenths(tournament.budget - costOf(picks, players));
		const entry = { picks, funds };
		team = addTeam(world, tournament, user, round, entry).fantasyTeam;
	});
	if (!team) return;
	trade(world, tournament, team);
	play(world, tournament);
	if (tournament.status === "cancelled") payBack(world, team);
	if (tournament.status === "closed") pay(world, tournament, team);
}

/** Pays an entry its prize as if it had been done when the tournament was closed. */
function pay(
	world: World,
	{ winnerDeclaredAt }: Tournament,
	team: FantasyTeam,
): void {
	const { clock } = world;
	clock.at(Date.parse(winnerDeclaredAt ?? clock.time()), () =>
		payOut(world, team),
	);
}

type Choice = (pick: Pick) => boolean;

/** Puts somebody cheaper of the same position in the place of one who may leave. */
function exchange(
	picks: Pick[],
	players: Map<number, Candidate>,
	{ maxPlayersPerTeam }: Tournament,
	leaves: Choice,
	comes: Choice,
): Pick | undefined {
	for (const [place, sold] of picks.entries()) {
		if (!leaves(sold)) continue;
		const most = players.get(sold.realPlayerId)?.price ?? 0;
		for (const { member, price, priceId } of players.values()) {
			const { realPlayerId, realTeamId, position } = member;
			const bought = { ...sold, realPlayerId, realTeamId, $priceId: priceId };
			const team = picks.with(place, bought);
			const mates = team.filter((pick) => pick.realTeamId === realTeamId);
			const fits =
				position === sold.position &&
				price < most &&
				mates.length <= maxPlayersPerTeam &&
				!picks.some((pick) => pick.realPlayerId === realPlayerId) &&
				comes(bought);
			if (!fits) continue;
			picks[place] = bought;
			return bought;
		}
	}
	return undefined;
}

/**
 * Makes three transfers before the round being played, one more than is free. Of the newcomers one
 * is then left out by his club, and another comes in from the bench for him.
 */
function trade(world: World, tournament: Tournament, team: FantasyTeam): void {
	const { game, clock } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const rounds = startedRounds(world, collection);
	const round = rounds.pop();
	if (!round || !rounds.length || !tournament.substitutes) return;
	for (const one of rounds) gameweekIn(world, tournament, team, one);

	const [first] = game.gameweeks.where("fantasyTeamId", team.id);
	const { $picks } = game.fantasyPlayerCollections.need(
		first?.fantasyPlayerCollectionId,
	);
	const form = new Form(world, tournament, round);
	const isPlain = ({ benchPosition, captaincy }: Pick) =>
		benchPosition === "field" && captaincy === "non_captain";
	const start = Date.parse(collection.startTimes[round] ?? "");
	clock.at(start - 3 * HOUR, () => {
		const picks = [...$picks];
		const players = candidates(world, tournament, round, picks);
		const replace = (leaves: Choice, comes: Choice) =>
			exchange(picks, players, tournament, leaves, comes);
		const hasRisen = (pick: Pick) =>
			(players.get(pick.realPlayerId)?.price ?? 0) >
			paidFor(world, pick, players);
		const substitute = replace(
			(pick) => pick.benchPosition === "sub1",
			(pick) => form.hasPlayed(pick),
		);
		replace(
			(pick) => isPlain(pick) && pick.position === substitute?.position,
			(pick) => form.isOut(pick),
		);
		replace(
			(pick) => isPlain(pick) && hasRisen(pick),
			(pick) => form.hasPlayed(pick),
		);
		planLineUp(world, team, picks)();
	});
}

/** Plays a season's line-up in a shorter tournament as well: a change of one fits the other. */
function playTwice(world: World, user: User): void {
	const { game } = world;
	const [season, short] = ["Season Classic", "Three-round shootout"].map(
		(name) =>
			game.tournaments.find(
				(one) => one.name === name && one.gameType === "football",
			),
	);
	const team = game.fantasyTeams
		.where("userId", user.id)
		.find((one) => one.tournamentId === season?.id);
	const last = game.gameweeks.where("fantasyTeamId", team?.id ?? 0).at(-1);
	if (!short || !last) return;
	const lineUp = game.fantasyPlayerCollections.need(
		last.fantasyPlayerCollectionId,
	);
	join(world, user, short, lineUp.$picks);
}

/** Takes part in whatever was played in seasons that are over, and in every forecast that costs nothing. */
function playAll(world: World, user: User): void {
	const { game } = world;
	const isPast = ({ matchCollectionId }: Tournament) =>
		game.matchCollections
			.need(matchCollectionId)
			.seasonIds.every((id) => !game.seasons.need(id).nextRound);
	for (const tournament of game.tournaments.all()) {
		const { type } = tournament;
		if (type === "fantasy" && isPast(tournament)) join(world, user, tournament);
		if (type !== "prediction" || !isFree(tournament)) continue;
		// Where the tournament has a number that people know, his entry has the same.
		const id = tournament.id < 1000 ? tournament.id : undefined;
		const team = forecast(world, tournament, user, id);
		recount(world, tournament);
		play(world, tournament);
		if (tournament.status === "closed") pay(world, tournament, team);
	}
}

/** Lets somebody play on money that was paid in, and leaves him with what he had. */
function takePart(world: World, user: User): void {
	const { game, wallet, clock } = world;
	const payer = wallet.users.where("uid", user.uid)[0];
	if (!payer) return;
	const account = wallet.accounts.need(payer.mainAccountId);
	const balance = account.balance;
	clock.at(clock.now() - 130 * DAY, () => {
		move(world, payer, { kind: "deposit", amount: 500 });
	});
	if (user.id === MARCUS) playAll(world, user);
	for (const [sport, status, buyIn] of ENTRIES[user.id] ?? []) {
		const tournament = game.tournaments.find(
			(one) =>
				one.gameType === sport &&
				one.status === status &&
				one.buyIn === buyIn &&
				one.type === "fantasy" &&
				one.userId === null &&
				!one.maxFantasyTeams,
		);
		if (tournament) join(world, user, tournament);
	}
	if (user.id === MARCUS) playTwice(world, user);
	// Only Marcus has bets that are still open.
	if (user.id === MARCUS) placeBets(world, payer, 3);
	else placeBets(world, payer, 40, -DAY);
	const amount = cents(balance - account.balance);
	clock.at(clock.now() - 5 * DAY, () => {
		move(world, payer, { kind: amount < 0 ? "withdraw" : "deposit", amount });
	});
}

function giveTickets({ game, clock }: World): void {
	const known = (id: number) => person(game.users.need(id));
	const ticket = (fields: Partial<Row<"game", "tournamentTickets">>) => {
		const createdAt = clock.time(-6 * DAY);
		game.tournamentTickets.add({
			tournamentId: null,
			buyIn: 5,
			seasonId: null,
			fantasyTeamId: null,
			user: known(5),
			approver: known(4),
			comment: "welcome",
			createdAt,
			updatedAt: createdAt,
			$userId: 5,
			...fields,
		});
	};
	const open = game.tournaments.find(
		(one) => one.status === "waiting" && one.buyIn === 10 && !one.userId,
	);
	const [used] = game.fantasyTeams.where("userId", 5);
	if (open) ticket({ tournamentId: open.id, buyIn: 10, ref: "T-221" });
	ticket({ seasonId: 7, affiliate: known(6) });
	if (used) ticket({ fantasyTeamId: used.id, updatedAt: clock.time(-DAY) });
}

/** Pays those who can't sign in: who looks at them finds what they have won. */
function payOthers(world: World): void {
	const { game } = world;
	for (const team of game.fantasyTeams) {
		const tournament = game.tournaments.need(team.tournamentId);
		if (team.payout && tournament.status === "closed")
			pay(world, tournament, team);
	}
}

export default part({
	after: ["game/sample-exchange", "game/sample-tournaments", "wallet/users"],
	seed(world) {
		for (const id of Object.keys(ENTRIES)) {
			takePart(world, world.game.users.need(Number(id)));
		}
		giveTickets(world);
		payOthers(world);
	},
});
