import type { Account } from "../auth/accounts";
import type { Step } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { betFor, place, refund, settle, type WalletBet } from "../wallet/bets";
import type { FantasyTeam } from "./fantasy-teams";
import { tabOf } from "./lobby";
import { notify } from "./notifications";
import { redistribute } from "./scoring";
import { takeBack } from "./tournament-tickets";
import type { Tournament } from "./tournaments";

const teamsIn = ({ game }: World, { id }: Tournament) =>
	game.fantasyTeams.where("tournamentId", id);

/** A free entry has no stake: for its prize it gets one of 0. */
function freeStake(
	world: World,
	{ id: uid, tournamentId: pool, userId }: FantasyTeam,
): WalletBet | undefined {
	const user = world.game.users.need(userId);
	const [payer] = world.wallet.users.where("uid", user.uid);
	return (
		payer && place(world, payer, { game: "fantasy", pool, uid, amount: 0 })
	);
}

/** Ends an entry's stake, and pays its prize. */
export function payOut(world: World, team: FantasyTeam): void {
	const stake =
		betFor(world, "fantasy", team.id) ??
		(team.payout ? freeStake(world, team) : undefined);
	if (stake) settle(world, stake, team.payout);
}

/** Gives back what was paid for an entry: the money, or the ticket. */
export function payBack(world: World, { id }: FantasyTeam): void {
	const stake = betFor(world, "fantasy", id);
	if (stake?.status !== "pending") return;
	refund(world, stake);
	takeBack(world, stake.ticket);
}

export function refuseEnded({ status }: Tournament): void {
	if (["closed", "cancelled"].includes(status)) refuse("tournament.closed");
}

/**
 * Pays the prizes and closes a tournament. When nobody has come far enough for a jackpot, it is called
 * off: the stakes that it was made of go back.
 */
export function close(
	world: World,
	tournament: Tournament,
	admin?: Account,
): void {
	refuseEnded(tournament);
	if (tournament.status !== "pending_confirmation") {
		refuse("tournament.not_over");
	}
	const { game } = world;
	if (tournament.$isDoubtful) redistribute(world, tournament);
	tournament.winnerDeclaredAt = world.clock.time();
	tournament.details.confirmed_by = admin?.username;
	tournament.details.confirmed_id = admin?.id;
	const teams = teamsIn(world, tournament);
	const isJackpot =
		tournament.prizeDistributionType === "jackpot" && !tournament.prizes.length;
	if (isJackpot && !teams.some(({ payout }) => payout)) {
		callOff(world, tournament);
		return;
	}
	tournament.status = "closed";
	for (const team of teams) {
		payOut(world, team);
		if (!team.payout) continue;
		notify(world, game.users.need(team.userId), "tournament_victory", {
			fantasyTeam: { id: team.id, tournamentId: tournament.id },
			tournament: tournament.name,
			rank: team.rank,
			payout: team.payout,
		});
	}
	tell(world, tournament);
}

/**
 * Whether somebody is still missing from a challenge or a small table: whoever plays alone gets back less than
 * he has paid, unless more is promised.
 */
const lacksOpponent = (tournament: Tournament): boolean =>
	tabOf(tournament) === "draft_and_go" &&
	tournament.entrantsCount < Math.min(2, tournament.maxFantasyTeams) &&
	!tournament.guaranteedPrizePoolAmount &&
	!tournament.prizes.length;

/** Calls off the challenges that nobody has accepted by the time they begin. */
export function callOffUnaccepted(world: World, { now }: Step): void {
	const { matchCollections, tournaments } = world.game;
	for (const tournament of tournaments) {
		if (tournament.status !== "waiting" || !lacksOpponent(tournament)) continue;
		const { startTime } = matchCollections.need(tournament.matchCollectionId);
		if (Date.parse(startTime) <= now) callOff(world, tournament);
	}
}

/** Calls a tournament off: everybody gets his money back. */
export function callOff(world: World, tournament: Tournament): void {
	refuseEnded(tournament);
	tournament.status = "cancelled";
	for (const team of teamsIn(world, tournament)) {
		payBack(world, team);
		const { uid } = world.game.users.need(team.userId);
		world.toUser(uid, "tournament-canceled", {});
	}
	tell(world, tournament);
}

function tell(world: World, { id, status }: Tournament): void {
	world.toRoom(`fantasy#${id}`, "fantasy:live", {
		tournaments: [{ id, status }],
	});
}
