import { part } from "../frame/part";
import type { World } from "../frame/world";
import type { RealMatch } from "../sports/real-matches";
import { betFor, cents, refund, settle } from "../wallet/bets";
import type { BetSlip } from "./bet-slips";
import type { BetStatus } from "./bets";
import { decide } from "./book-results";
import { riskOf } from "./exchange";
import { matchesOf } from "./markets";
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
	const won = bets.filter(({ status }) => status === "won");
	slip.status = isLost ? "lost" : won.length ? "won" : "draw";
	// Only who can sign in has paid.
	const stake = betFor(world, "moxley", slip.id);
	if (!stake) return;
	if (slip.status === "draw") refund(world, stake);
	else {
		const odds = won.reduce((all, one) => all * one.lockedOdds, 1);
		settle(world, stake, isLost ? 0 : cents(slip.stake * odds));
	}
}

/** Ends an order: what others have answered is won or lost, and the rest goes back. */
function end(world: World, order: OddsExchange, result: BetStatus): void {
	const { type, odds, stake, matchedAmount } = order;
	const isOff = result === "draw" || !matchedAmount;
	const isWon = (result === "won") === (type === "back");
	const status = isOff ? "draw" : isWon ? "won" : "lost";
	world.game.oddsExchanges.patch(order, { status });
	const paid = betFor(world, "exchange", order.id);
	if (!paid) return;
	const rest = riskOf({ type, odds, stake: cents(stake - matchedAmount) });
	if (isOff) refund(world, paid);
	else settle(world, paid, cents(rest + (isWon ? matchedAmount * odds : 0)));
}

/** Decides the bets and orders whose matches are all over, and pays them. */
function settleAll(world: World): void {
	const { game } = world;
	const decided = new Map<number, boolean>();
	/** How an outcome has ended; nothing while a match of its book is still to come. */
	const resultOf = (oddsId: number): BetStatus | undefined => {
		const { assertionId, bookId } = game.odds.need(oddsId);
		const book = game.books.need(bookId);
		if (!decided.has(bookId)) {
			const matches = matchesOf(world, book);
			const isOver = matches.length > 0 && matches.every(isFinal);
			if (isOver) decide(world, book);
			decided.set(bookId, isOver);
		}
		if (!decided.get(bookId)) return undefined;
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
		"matches:live"(world, { realMatches }: { realMatches: RealMatch[] }) {
			if (realMatches.some(isFinal)) settleAll(world);
		},
	},
});
