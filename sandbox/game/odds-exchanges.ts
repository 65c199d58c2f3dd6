import { resource } from "../frame/part";
import { pageOfBets } from "./bet-slips";
import type { BetStatus } from "./bets";
import { openMarkets, order, ordersIn } from "./exchange";
import { contentOf, matchesOf } from "./markets";

/** An order of the betting exchange: for an outcome, or against it. */
export interface OddsExchange {
	id: number;
	oddsId: number;
	type: "back" | "lay";
	odds: number;
	stake: number;
	/** "draw" gives back what was staked: nobody has answered, or nothing was played. */
	status: BetStatus;
	/** How much of the stake others have answered. */
	matchedAmount: number;
	commission: number;
	/** What it brings if all of it is answered; what it has brought once it has ended. */
	payout: number;
	/** What is lost when it turns out wrong. */
	liability: number;
	/** The order that this one answers. */
	counterBetId?: number;
	createdAt: string;
	$userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		oddsExchanges: OddsExchange;
	}
}

export default resource({
	api: "game",
	name: "oddsExchanges",
	// The answered order may have left the market.
	keys: { counterBetId: null },
	calls: {
		POST: order,
		/** The open orders of a season with all its markets, or those of one book. */
		GET: (call) => {
			const markets = openMarkets(call.world);
			const wanted = call.number("book_id");
			const books = (markets.get(call.number("season_id") ?? 0) ?? []).filter(
				({ id }) => !wanted || id === wanted,
			);
			const oddsExchanges = ordersIn(call.world, books);
			return call.named({ oddsExchanges, ...contentOf(call.world, books) });
		},
		/** One order: not in a list, though under the list's name. */
		"GET :id": (call) => {
			const { world } = call;
			const oddsExchanges = world.game.oddsExchanges.need(call.id);
			const { bookId } = world.game.odds.need(oddsExchanges.oddsId);
			const book = world.game.books.need(bookId);
			// Its match stands before those that a season names.
			const realMatches = matchesOf(world, book);
			const about = contentOf(world, [book]);
			return call.named({ oddsExchanges, ...about, realMatches });
		},
		"GET bet_list": (call) => {
			const { oddsExchanges } = call.world.game;
			const own = oddsExchanges.where("$userId", call.signedIn().id);
			const rows = pageOfBets(call, own, (order) => order.odds);
			// The table takes them for slips.
			const betSlips = rows.map(
				({ id, createdAt, odds, payout, stake, status }) => ({
					id,
					createdAt,
					odds,
					payout,
					stake,
					status,
				}),
			);
			return { betSlips, total: own.length };
		},
	},
});
