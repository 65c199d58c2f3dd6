import type { Account } from "../auth/accounts";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { betFor, refund, settle } from "../wallet/bets";
import { notify } from "./notifications";
import { redistribute } from "./scoring";
import type { Tournament } from "./tournaments";

/** Pays the prizes and closes a tournament. */
export function close(
	world: World,
	tournament: Tournament,
	admin?: Account,
): void {
	if (tournament.status !== "pending_confirmation") {
		refuse("tournament.not_over");
	}
	const { game } = world;
	if (tournament.$isDoubtful) redistribute(world, tournament);
	tournament.status = "closed";
	tournament.winnerDeclaredAt = world.clock.time();
	tournament.details.confirmed_by = admin?.username;
	tournament.details.confirmed_id = admin?.id;
	for (const team of game.fantasyTeams.where("tournamentId", tournament.id)) {
		const bet = betFor(world, "fantasy", team.id);
		if (bet) settle(world, bet, team.payout);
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

/** Calls a tournament off: everybody gets his money back. */
export function callOff(world: World, tournament: Tournament): void {
	const { game } = world;
	if (["closed", "cancelled"].includes(tournament.status)) {
		refuse("tournament.closed");
	}
	tournament.status = "cancelled";
	for (const team of game.fantasyTeams.where("tournamentId", tournament.id)) {
		const bet = betFor(world, "fantasy", team.id);
		if (bet) refund(world, bet);
		const { uid } = game.users.need(team.userId);
		world.toUser(uid, "tournament-canceled", {});
	}
	tell(world, tournament);
}

function tell(world: World, { id, status }: Tournament): void {
	world.toRoom(`fantasy#${id}`, "fantasy:live", {
		tournaments: [{ id, status }],
	});
}
