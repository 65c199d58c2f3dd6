/*
 * Shows betting at fixed odds, from the prices to a placed slip, with one football match behind
 * the examples. The books made at the top are shared, and `slipOf` turns picks from them into
 * slips. In `market` the price lists and the slip are kept in step through one host object; the
 * other examples show a single component each.
 */
import { book } from "../../kvw/source/lib/testing/book";
import { match } from "../../kvw/source/lib/testing/match";
import { RealPlayer } from "../../kvw/source/models";
import { Bet, BetSlip, ProxyOdds } from "../../kvw/source/models/betting";
import type { Odds } from "../../kvw/source/models/odds";
import books from "../../kvw/source/molecules/books/books";
import betSlip from "../../kvw/source/organisms/bet-slip/bet-slip";
import betSlipDetails from "../../kvw/source/organisms/bet-slip-details/bet-slip-details";
import playerBetting from "../../kvw/source/organisms/player-betting/player-betting";
import proxyBets from "../../kvw/source/organisms/proxy-bets/proxy-bets";
import { sharedSlip } from "../../kvw/source/services/shared-slip";
import type { Control } from "../control";

const game = match("football", {
	teams: ["Wexham Rovers", "Fjordhamn Ballspielklubben"],
	gameweek: 12,
});
const [home, away] = game.realTeamIds ?? [];
const about = { realMatchId: game.id };
const [luca, ivo] = ["Luca Rossi", "Ivo van der Steenhoven"].map(
	(name, index) => {
		// Only the first word is the first name, so "Ivo van der Steenhoven" keeps "van der
		// Steenhoven" as his last name.
		const [firstName, ...rest] = name.split(" ");
		const lastName = rest.join(" ");
		return RealPlayer.create({ id: 97_001 + index, firstName, lastName });
	},
);

const winner = book("match", "goals", [
	{ ...about, realTeamId: home, odds: 2.1 },
	{ ...about, draw: true, odds: 3.3 },
	{ ...about, realTeamId: away, odds: 13.4 },
]);
/**
 * Two sides of the same value, over and under 3.
 */
const line = book("pivot", "goals", [
	{ ...about, value: 3, over: true, odds: 1.95 },
	{ ...about, value: 3, over: false, odds: 1.85 },
]);
const closed = book(
	"vnil",
	"goals",
	[
		{ ...about, realTeamId: home, odds: 3.2 },
		{ ...about, realTeamId: away, odds: 5.5 },
	],
	{ disabled: true },
);
const duel = book("duel", "points", [
	{ ...about, realPlayerId: luca?.id, odds: 1.75 },
	{ ...about, realPlayerId: ivo?.id, odds: 2 },
]);

function slipOf(fields: object, ...picks: (Odds | undefined)[]): BetSlip {
	const slip = BetSlip.create(fields);
	// The bet points to its slip and takes the present price as the locked one. A pick may be
	// undefined, since an index into a book's odds can miss.
	for (const odds of picks)
		Bet.create({ betSlip: slip, odds, lockedOdds: odds?.odds, status: "won" });
	return slip;
}

/** Two lists of prices, and the slip that they fill. */
function market(): HTMLElement {
	const slip = slipOf({ stake: 12 }, winner.odds[0], duel.odds[1]);
	// The slip sits in a holder, so that another can take its place and `share` still finds the
	// present one.
	const host = { slip };
	const parts = [
		books({ match: game, matchBooks: true, books: [winner, line, closed] }),
		books({ match: game, books: [duel] }),
		betSlip({}),
	];
	const place = document.createElement("div");
	place.style.cssText =
		"display: grid; gap: 16px; grid-template-columns: repeat(auto-fit, minmax(min(320px, 100%), 1fr)); width: 100%";
	const share = () => {
		for (const part of parts) part.slip = host.slip;
	};
	place.addEventListener("slipChanged", (event) => {
		// The shared handler works on `host`; the parts get the outcome from `share`, which
		// therefore has to come after it.
		sharedSlip(host)["(slipChanged)"](event as never);
		share();
	});
	// Once before any change, so that the parts start with the two picks.
	share();
	place.append(...parts);
	return place;
}

/** The kit has no server. */
function partner(): HTMLElement {
	// The undefined at the end stands for the draw: without a team the name is empty and `draw` is
	// true, at the third price, 3.35.
	const proxyOdds = [...game.teams, undefined].map((team, index) => ({
		uid: `kit-${index}`,
		teamName: team?.storedName ?? "",
		draw: !team,
		odds: [2.05, 3.25, 3.35][index],
	}));
	const offer = { uid: "kit", game: "match", event: "goals", proxyOdds };
	// This changes `ProxyOdds` itself, so it lasts beyond this example. It comes before the
	// element is made, so that a load finds it in place.
	Object.assign(ProxyOdds, { load: async () => ({ proxyBooks: [offer] }) });
	return proxyBets({ match: game });
}

export default {
	title: "Bets at fixed odds",
	examples: {
		"Prices, and the slip that they fill": market,
		"A slip beside prices that are still to come": () =>
			playerBetting({ slip: slipOf({ stake: 5 }, winner.odds[0]) }),
		"A partner's prices": partner,
		"A placed slip": () => {
			const createdAt = "2027-01-04T18:45:00Z";
			const fields = { stake: 10, maxWin: 368.55, status: "won", createdAt };
			// One pick from each of three books; `load` then answers with this very slip.
			const slip = slipOf(fields, winner.odds[0], duel.odds[1], line.odds[0]);
			// The kit has no server.
			Object.assign(slip, { load: async () => ({ betSlip: slip }) });
			return betSlipDetails({ slip });
		},
	},
} satisfies Control;
