/*
 * Lists the caller's ledger rows that belong to a bet, last stored first and page by page, with
 * each bet of the page sent once however many rows share it.
 */
import { part } from "../frame/part";

export default part({
	api: "wallet",
	path: "player_activities",
	calls: {
		/** The ledger once more, as a diary of stakes with the balance after each. */
		GET: (call) => {
			const { id: userId } = call.payer();
			const { transactions, bets } = call.world.wallet;
			const all = transactions
				.where("$userId", userId)
				.filter((row) => row.betId)
				.reverse();
			// Only the page is cut here; the total below still counts all the rows.
			const rows = call.page(all, call.number("per_page") ?? 10);
			return call.named(
				{
					playerActivities: rows.map((row) => ({
						id: row.id,
						betId: row.betId,
						userId,
						status: row.kind,
						balance: row.$balance,
						createdAt: row.createdAt,
					})),
					bets: [...new Set(rows.map((row) => bets.need(row.betId)))],
					total: all.length,
				},
				["users"],
			);
		},
	},
});
