import { part } from "../frame/part";
import type { World } from "../frame/world";
import type { RealMatch } from "../sports/real-matches";
import { betFor, cents, refund, settle } from "../wallet/bets";
import type { BetSlip } from "./bet-slips";
import { decide } from "./book-results";
import { matchesFor } from "./outcomes";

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

/** Decides the bets whose matches are all over, and pays their slips. */
function settleBets(world: World): void {
	const { game } = world;
	const decided = new Set<number>();
	for (const bet of game.bets.where("status", "pending")) {
		const { assertionId, bookId } = game.odds.need(bet.oddsId);
		const assertion = game.assertions.need(assertionId);
		const matches = matchesFor(world, assertion);
		if (!matches.length || !matches.every(isFinal)) continue;
		if (!decided.has(bookId)) decide(world, game.books.need(bookId));
		decided.add(bookId);
		game.bets.patch(bet, { status: assertion.status ?? "draw" });
		close(world, game.betSlips.need(bet.betSlipId));
	}
}

export default part({
	hears: {
		"matches:live"(world, { realMatches }: { realMatches: RealMatch[] }) {
			if (realMatches.some(isFinal)) settleBets(world);
		},
	},
});
