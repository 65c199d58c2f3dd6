import { part } from "../frame/part";
import type { World } from "../frame/world";
import type { RealMatch } from "../sports/real-matches";
import { betFor, cents, refund, settle } from "../wallet/bets";
import type { BetSlip } from "./bet-slips";
import { type BetStatus, together } from "./bets";
import { decide } from "./book-results";
import { riskOf } from "./exchange";
import { booksOn, matchesOf } from "./markets";
import type { OddsExchange } from "./odds-exchanges";

const isFinal = ({ status }: RealMatch): boolean =>
	status === "confirmed" || status === "cancelled";

/** Ends a slip once it is lost, or all its bets are decided. Bets that give their stake back count for 1. */
function close(world: World, slip: BetSlip): void {
	const { game } = world;
	if (slip.status !== "pending") return;
	const bets = game.bets.where("betSlipId", slip.id);
	const isLost = bets.some(({ status }) => status === "lost");
	if (!isLost && bets.some(({ status }) => status === "pending")) return;
	const counting = bets.filter(({ status }) => status !== "draw");
	slip.status = isLost ? "lost" : counting.length ? "won" : "draw";
	slip.$odds = together(counting.map(({ lockedOdds }) => lockedOdds));
	// Only who can sign in has paid.
	const stake = betFor(world, "moxley", slip.id);
	if (!stake) return;
	if (slip.status === "draw") refund(world, stake);
	else settle(world, stake, isLost ? 0 : cents(slip.stake * slip.$odds));
}

/** Ends an order: what others have answered is won or lost, and the rest goes back. */
function end(world: World, order: OddsExchange, result: BetStatus): void {
	const { type, odds, stake, matchedAmount } = order;
	const isOff = result === "draw" || !matchedAmount;
	const isWon = (result === "won") === (type === "back");
	const status = isOff ? "draw" : isWon ? "won" : "lost";
	const rest = riskOf({ type, odds, stake: cents(stake - matchedAmount) });
	const won = isWon ? cents(matchedAmount * odds) : 0;
	const payout = isOff ? riskOf(order) : cents(rest + won);
	world.game.oddsExchanges.patch(order, { status, payout });
	const paid = betFor(world, "exchange", order.id);
	if (!paid) return;
	if (isOff) refund(world, paid);
	else settle(world, paid, won, rest);
}

/** Decides the books of matches that are over, and pays the bets and orders on them. */
function settleAll(world: World, over: readonly RealMatch[]): void {
	const { game } = world;
	const decided = new Set<number>();
	for (const book of new Set(over.flatMap((match) => booksOn(world, match)))) {
		// Players of several matches may meet in a duel.
		if (!matchesOf(world, book).every(isFinal)) continue;
		decide(world, book);
		decided.add(book.id);
	}
	/** How an outcome has ended, if it is one of these. */
	const resultOf = (oddsId: number): BetStatus | undefined => {
		const { assertionId, bookId } = game.odds.need(oddsId);
		if (!decided.has(bookId)) return undefined;
		return game.assertions.need(assertionId).status ?? "draw";
	};
	for (const bet of game.bets.where("status", "pending")) {
		const status = resultOf(bet.oddsId);
		if (!status) continue;
		game.bets.patch(bet, { status });
		close(world, game.betSlips.need(bet.betSlipId));
	}
	for (const order of game.oddsExchanges.where("status", "pending")) {
		const result = resultOf(order.oddsId);
		if (result) end(world, order, result);
	}
}

export default part({
	hears: {
		// Many of these messages tell of players alone.
		"matches:live"(world, { realMatches = [] }: { realMatches?: RealMatch[] }) {
			const over = realMatches.filter(isFinal);
			if (over.length) settleAll(world, over);
		},
	},
});
