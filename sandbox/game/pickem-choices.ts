/*
 * Enters somebody in a pick'em tournament with the outcomes he has picked. The picks are sorted
 * into the tournament's rows and checked before enterWithoutLineUp gets the number of combinations
 * and the callback that keeps the ticket.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { enterWithoutLineUp } from "./entering";
import { combinationsOf, keepTicket, type Ticket } from "./forecasts";
import { outcomesOf } from "./pickem-collections";

/** One outcome that an entry has picked in a row. */
export interface PickemChoice {
	id: number;
	fantasyTeamId: number;
	pickemCollectionId: number;
	assertionId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		pickemChoices: PickemChoice;
	}
}

/** An entry costs its price for each combination of one pick in every row. */
function enter(call: Call): void {
	const { world, body } = call;
	const { game } = world;
	const tournament = game.tournaments.need(Number(body.tournamentId));
	// One id or a list will do; repeated ids count once.
	const picked = new Set([body.assertions ?? []].flat().map(Number));
	const ticket: Ticket = game.pickemCollections
		.where("tournamentId", tournament.id)
		.map((row) => [
			row,
			outcomesOf(world, row).filter(({ id }) => picked.has(id)),
		]);
	const sizes = ticket.map(([, picks]) => picks.length);
	// Also refuses a tournament without rows, so the sum below has something to add.
	if (!sizes.length || sizes.includes(0)) refuse("pickem.incomplete");
	// An id that fits no row is missing from the sum: three picked but two found is refused.
	if (sizes.reduce((sum, size) => sum + size) !== picked.size) {
		refuse("pickem.invalid");
	}
	enterWithoutLineUp(call, tournament, {
		combinations: combinationsOf(ticket),
		keep: (team) => keepTicket(world, team, ticket),
	});
}

export default resource({
	api: "game",
	name: "pickemChoices",
	calls: { POST: enter },
});
