import type { Answer } from "../../lib/model";
import { Bet, BetSlip } from "../../models/betting";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealPlayer } from "../../models/real-player";
import type { RealTeam } from "../../models/real-team";

/** Prices on teams are worth less to somebody who has picked players. */
const TEAM_ADJUSTMENT = 1000;

/** What slips are drawn from. */
export interface Offer {
	odds?: readonly Odds[] | undefined;
	/** The players on the entry's field. */
	realPlayers?: readonly RealPlayer[] | undefined;
	/** The teams of all its players. */
	realTeams?: readonly RealTeam[] | undefined;
	/** By player or team and event; the lower, the sooner it is drawn. */
	scores?: Partial<Answer["scores"]> | undefined;
}

/** Whether somebody would have to hope that a player or a team does little. */
const isUnder = ({ book, over }: Odds): boolean =>
	!over && (book?.game === "pivot" || book?.game === "range");

function fits(odds: Odds, { realPlayers, realTeams }: Offer): boolean {
	const { realMatch, realPlayerId, realTeam } = odds;
	if (!(odds.odds > 1)) return false;
	if (realPlayerId) {
		const isPicked = realPlayers?.some(({ id }) => id === realPlayerId);
		return !isUnder(odds) && Boolean(isPicked);
	}
	const teams = realTeam ? [realTeam] : (realMatch?.teams ?? []);
	return teams.some((team) => realTeams?.includes(team));
}

function score(odds: Odds, scores: Offer["scores"]): number {
	if (isUnder(odds)) return Number.POSITIVE_INFINITY;
	const { book, realPlayerId, realTeamId } = odds;
	const event = book?.event ?? "";
	return realPlayerId
		? (scores?.realPlayer?.[realPlayerId]?.[event] ?? 0)
		: (scores?.realTeam?.[realTeamId ?? 0]?.[event] ?? 0) * TEAM_ADJUSTMENT;
}

/**
 * A slip of two to four bets on an entry's players, their teams and matches, each on another book.
 * What scores low is likelier to be drawn. There are fewer bets, or none, when not enough is offered.
 */
export function draw(
	offer: Offer,
	stake = 0,
	random: () => number = Math.random,
): BetSlip {
	const slip = BetSlip.create({ stake });
	const rest = (offer.odds ?? [])
		.filter((odds) => fits(odds, offer))
		.map((odds) => ({ odds, score: score(odds, offer.scores) }))
		// Of two that are infinite the difference is no number.
		.sort((one, other) => one.score - other.score || 0)
		.map(({ odds }) => odds);

	const wanted = 2 + Math.floor(3 * random());
	const books = new Set<Book | undefined>();
	while (books.size < wanted && rest.length > 0) {
		const place = Math.floor((random() * Math.sqrt(rest.length)) ** 2);
		const [odds] = rest.splice(place, 1);
		if (!odds || books.has(odds.book)) continue;
		books.add(odds.book);
		Bet.create({ betSlip: slip, odds });
	}
	return slip;
}
