import { resource } from "../frame/part";
import { pageOfBets } from "./bet-slips";

/** An order of the betting exchange: for an outcome, or against it. */
export interface OddsExchange {
	id: number;
	oddsId: number;
	type: "back" | "lay";
	odds: number;
	stake: number;
	status: "pending" | "won" | "lost";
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
	calls: {
		/** The open orders of a season, or those of one book. */
		GET: (call) => {
			const { game } = call.world;
			const season = call.number("season_id");
			const book = call.number("book_id");
			const isWanted = ({ oddsId, status }: OddsExchange) => {
				const { bookId, assertionId } = game.odds.need(oddsId);
				const { realMatchId } = game.assertions.need(assertionId);
				return (
					status === "pending" &&
					game.realMatches.need(realMatchId).seasonId === season &&
					(!book || book === bookId)
				);
			};
			return call.named({ oddsExchanges: game.oddsExchanges.filter(isWanted) });
		},
		/** One order: not in a list, though under the list's name. */
		"GET :id": (call) =>
			call.named({
				oddsExchanges: call.world.game.oddsExchanges.need(call.id),
			}),
		"GET bet_list": (call) => {
			const { oddsExchanges } = call.world.game;
			const own = oddsExchanges.where("$userId", call.signedIn().id);
			const rows = pageOfBets(call, own, (order) => order.odds);
			// The table takes them for slips.
			const betSlips = rows.map(({ id, createdAt, odds, stake, status }) => ({
				id,
				createdAt,
				odds,
				stake,
				status,
			}));
			return { betSlips, total: own.length };
		},
	},
});
