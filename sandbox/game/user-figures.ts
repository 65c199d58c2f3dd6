/*
 * Adds up for an administrator what one user has staked, paid in fees and got back. His bets are
 * split by the game of their pool, fantasy against the rest, and `sums` runs once for each group
 * over the ledger rows of its bets. In the ledger a credit counts up and a debit down, so stakes
 * and fees come out below zero and are turned round before they are reported.
 */
import type { Call } from "../frame/call";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { cents } from "../wallet/bets";

type Kind = Row<"wallet", "transactions">["kind"];

/** What somebody has staked and won in all: in the fantasy games, and with his bets. */
function figures(call: Call): object {
	call.only("admin");
	const { wallet } = call.world;
	// The id in the path is compared with `uid`, while bets and ledger rows are found by the
	// wallet's own `id`.
	const payer =
		wallet.users.where("uid", call.id)[0] ?? refuse("user.not_found", {}, 404);
	// A bet whose pool is not found counts as not being fantasy.
	const isFantasy = ({ poolId }: Row<"wallet", "bets">) =>
		wallet.pools.get(poolId)?.game === "fantasy";
	const all = wallet.bets.where("userId", payer.id);
	const sums = (bets: Row<"wallet", "bets">[]) => {
		const ids = new Set<number | null>(bets.map(({ id }) => id));
		const rows = wallet.transactions
			.where("$userId", payer.id)
			.filter(({ betId }) => ids.has(betId));
		const sum = (...kinds: Kind[]) =>
			cents(
				rows
					.filter(({ kind }) => kinds.includes(kind))
					.reduce((total, { type, amount }) => {
						return total + (type === "credit" ? amount : -amount);
					}, 0),
			);
		// Debits of 20 and 5 with a refund of 5 sum to -20, which gives a stake of 20. Subtracting
		// from 0 keeps an empty sum at 0, where a minus sign would make it -0.
		const stake = 0 - sum("buyin", "buyin_refund");
		const rake = 0 - sum("rake", "rake_refund");
		const payout = sum("distribute", "distribute_refund");
		// Of each 1 that was paid, so much has come back.
		const share = stake + rake > 0 ? payout / (stake + rake) : null;
		return { stake, rake, payout, share };
	};
	const fantasy = sums(all.filter(isFantasy));
	const bets = all.filter((bet) => !isFantasy(bet));
	const moxley = sums(bets);
	return {
		fantasy: {
			fantasyBuyIn: fantasy.stake,
			fantasyRake: fantasy.rake,
			fantasyPayout: fantasy.payout,
			fantasyProfitPercentage: fantasy.share,
		},
		moxley: {
			moxleyBetsCount: bets.length,
			moxleyPendingBetsCount: bets.filter(({ status }) => status === "pending")
				.length,
			moxleyLastBet:
				bets
					.map(({ createdAt }) => createdAt)
					.sort()
					.at(-1) ?? null,
			moxleyStake: moxley.stake,
			moxleyPayout: moxley.payout,
			moxleyPercentageProfit: moxley.share,
		},
	};
}

export default part({
	api: "game",
	path: "bet_slips",
	calls: { "GET user-cop/:id": figures },
});
