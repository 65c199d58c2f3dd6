import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { notify } from "./notifications";

interface Person {
	id: number;
	uid: number;
	name: string;
}

/** Pays the buy-in of one entry. */
export interface TournamentTicket {
	id: number;
	/** Valid for this tournament alone … */
	tournamentId: number | null;
	/** … else for those with this buy-in, in that season when one is set. */
	buyIn: number;
	seasonId: number | null;
	/** The entry that used it. */
	fantasyTeamId: number | null;
	user?: Person;
	affiliate?: Person;
	approver?: Person;
	ref?: string;
	comment?: string;
	createdAt: string;
	/** The same text as `createdAt` while the ticket is unused. */
	updatedAt: string;
	$userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		tournamentTickets: TournamentTicket;
	}
}

export const person = ({ id, uid, name }: Row<"game", "users">): Person => ({
	id,
	uid,
	name,
});

/** A ticket of the user that pays an entry, other than those taken for others. */
export function ticketFor(
	{ game }: World,
	tournament: Row<"game", "tournaments">,
	user: Row<"game", "users">,
	taken?: ReadonlySet<TournamentTicket>,
): TournamentTicket | undefined {
	const { seasonIds } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	return game.tournamentTickets.where("$userId", user.id).find((ticket) => {
		if (ticket.fantasyTeamId || taken?.has(ticket)) return false;
		if (ticket.tournamentId) return ticket.tournamentId === tournament.id;
		const { buyIn, seasonId } = ticket;
		const isHere = !seasonId || seasonIds.includes(seasonId);
		return buyIn === tournament.buyIn && isHere;
	});
}

/** Makes a ticket unused again. One for a game that was called off pays another at the same price. */
export function takeBack({ game }: World, id: number | null): void {
	const ticket = game.tournamentTickets.get(id);
	if (!ticket) return;
	const { createdAt: updatedAt, tournamentId } = ticket;
	const isOff = game.tournaments.get(tournamentId)?.status === "cancelled";
	game.tournamentTickets.patch(ticket, {
		fantasyTeamId: null,
		updatedAt,
		...(isOff && { tournamentId: null }),
	});
}

const open = ({ game }: World) =>
	game.tournaments.filter((one) => one.status === "waiting" && one.buyIn > 0);

/** One ticket for each of the users named. */
function give(call: Call): void {
	call.only("admin");
	const { world } = call;
	const { game, clock } = world;
	const sent = (call.body.tournamentTicket ??
		{}) as Partial<TournamentTicket> & {
		uids?: unknown[];
		affiliateId?: number;
	};
	const { tournamentId, seasonId, affiliateId, uids = [], comment } = sent;
	const mayShare = call.signedIn().isSuperAdmin;
	if (affiliateId && !mayShare) refuse("user.not_allowed", {}, 403);
	const tournament = game.tournaments.get(tournamentId);
	const buyIn = tournament?.buyIn ?? Number(sent.buyIn);
	if (!(buyIn > 0)) refuse("tournament_ticket.no_buy_in");
	const users = uids.map(
		(uid) =>
			game.users.where("uid", Number(uid))[0] ?? refuse("user.not_found"),
	);
	if (!users.length) refuse("tournament_ticket.no_user");
	const affiliate = game.users.get(affiliateId);
	const now = clock.time();
	for (const user of users) {
		game.tournamentTickets.add({
			tournamentId: tournament?.id ?? null,
			buyIn,
			seasonId: game.seasons.get(seasonId)?.id ?? null,
			fantasyTeamId: null,
			user: person(user),
			affiliate: affiliate && person(affiliate),
			approver: person(call.signedIn()),
			comment,
			createdAt: now,
			updatedAt: now,
			$userId: user.id,
		});
		notify(world, user, "tournament_ticket", { buyIn, comment });
	}
}

export default resource({
	api: "game",
	name: "tournamentTickets",
	calls: {
		GET: (call) => {
			const own = call.signedIn();
			const uid = call.number("user_id") ?? own.uid;
			if (uid !== own.uid) call.only("admin");
			const { users, tournamentTickets } = call.world.game;
			const all = tournamentTickets
				.where("$userId", users.where("uid", uid)[0]?.id ?? 0)
				.toReversed();
			return call.named({
				tournamentTickets: call.page(all, call.number("limit") ?? 50),
				total: all.length,
			});
		},
		"GET new": (call) => {
			call.only("admin");
			return call.named({ tournaments: open(call.world) });
		},
		POST: give,
	},
});
