import type { Tournament } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";

/** The tickets that tournaments hold, by the tournaments' ids. */
export type Held = ReadonlyMap<number, TournamentTicket>;

/** The ticket that a tournament holds, else the first one that is free and pays it. */
export function ticketFor(
	tournament: Tournament,
	tickets: readonly TournamentTicket[],
	held: Held,
): TournamentTicket | undefined {
	const taken = new Set(held.values());
	return (
		held.get(tournament.id) ??
		tickets.find((one) => !taken.has(one) && one.isValidFor(tournament))
	);
}

/** Deals tickets to tournaments, one after the other, until none fits any more. */
export function deal(
	tournaments: readonly Tournament[],
	tickets: readonly TournamentTicket[],
): Map<number, TournamentTicket> {
	const held = new Map<number, TournamentTicket>();
	for (const tournament of tournaments) {
		const ticket = ticketFor(tournament, tickets, held);
		if (ticket) held.set(tournament.id, ticket);
	}
	return held;
}
