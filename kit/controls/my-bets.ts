/*
 * Shows the histories of bet slips and of exchange orders with four made-up slips, each with its
 * bets. The models are filled while the module loads, and the tables get the slips as properties
 * instead of loading them.
 */
import { Bet, BetSlip } from "../../kvw/source/models/betting";
import myBets from "../../kvw/source/organisms/my-bets/my-bets";
import myMoxleyExchange from "../../kvw/source/organisms/my-moxley-exchange/my-moxley-exchange";
import type { Control } from "../control";

const slips = (
	[
		["pending", 10, [1.85, 2.4, 3.1]],
		["won", 7.5, [1.3]],
		["lost", 1250, [12.5]],
		["draw", 5, [2.05]],
	] as const
).map(([status, stake, prices], index) => {
	// The slip's id leaves room for ten bets: slip 96100 has bets 961000 to 961002.
	const id = 96_100 + index;
	for (const [pick, lockedOdds] of prices.entries())
		Bet.create({ id: 10 * id + pick, betSlipId: id, lockedOdds });
	// Months count from zero, so the first slip is of 30 May and each next one a day older.
	const createdAt = new Date(2026, 4, 30 - index, 18, 45).toISOString();
	return BetSlip.create({ id, status, stake, odds: prices[0], createdAt });
});

/** The kit has no server to ask for these. */
const shown = (
	make: typeof myBets | typeof myMoxleyExchange,
	properties: object,
) => {
	const table = Object.assign(make(), {
		// Empty methods on the element itself hide those of its class, so neither hook can start a
		// request.
		attached() {},
		changed() {},
		listing: { state: "loaded" },
		...properties,
	});
	table.style.width = "100%";
	return table;
};

export default {
	title: "Histories of bets",
	examples: {
		"Bet slips": () => shown(myBets, { betSlips: slips, total: 40 }),
		"Orders on the exchange": () =>
			shown(myMoxleyExchange, { betSlips: slips.slice(0, 3) }),
		"No bets": () => shown(myBets, { betSlips: [] }),
		"Not loaded": () => shown(myBets, { listing: { state: "failed" } }),
	},
} satisfies Control;
