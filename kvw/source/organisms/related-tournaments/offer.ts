import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import type { User } from "../../models/user";
import { loadPlayer } from "../../services/loading/viewer";
import { localStore } from "../../services/page/storage";
import { entryPrice } from "../../services/tournaments/entry-price";

/** What the same line-up could enter, and what is there to pay with. */
export interface Offer {
	user: User | undefined;
	tournaments: Tournament[];
	tournamentTickets: TournamentTicket[];
}

/** Whoever has set this in the browser wants no offers. */
export const isSwitchedOff = (): boolean =>
	Boolean(localStore.getItem("disable-related-tournaments"));

/** A balance of 0 means that it isn't known. */
function isOpenTo(
	tournament: Tournament,
	user: User | undefined,
	balance: number,
): boolean {
	const { details, entriesPerUser, fantasyTeamsCount, isDummy } = tournament;
	const isSomebodys = tournament.user && tournament.user !== user;
	// Nobody is sent into another player's empty tournament.
	if (isSomebodys && !fantasyTeamsCount) return false;
	if (isDummy || details?.entry_code) return false;
	const { buyIn, rake } = entryPrice(tournament, user);
	if (balance && balance < exact(buyIn + rake)) return false;
	return !user || tournament.userTeams(user).length < entriesPerUser;
}

/** With `$reload` all of it is asked for anew. */
export async function loadOffer(
	entered: Tournament,
	balance = 0,
	parameters: { $reload?: boolean } = {},
): Promise<Offer> {
	const player = await loadPlayer(parameters);
	const related = await entered.load("related", parameters);
	const { tournaments = [] } = related;
	const { tournamentTickets = [] } = { ...player, ...related };
	const { user } = player;
	return {
		user,
		tournaments: tournaments.filter((one) => isOpenTo(one, user, balance)),
		tournamentTickets,
	};
}
