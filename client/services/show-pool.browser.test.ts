/*
 * Calls `showPool` with one bet under three games and checks where each leads: a new window, the
 * order's details or the slip's details.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { server } from "../../kvw/source/lib/model/testing";
import { frames, useTexts } from "../../kvw/source/lib/testing";
import type { Bet } from "../../kvw/source/models/tillora/bet";
import "../navigation";
import { showPool } from "./show-pool";

const bet = (game: string) => ({ uid: 91, pool: { game, uid: 41 } }) as Bet;

test("a number of a pool is that of a team, an order or a slip, by its game", async () => {
	await useTexts({ cashier: { betslip_id: "Bet slip" } });
	// The stub keeps a real window from opening and records the address instead.
	const opened = vi.spyOn(globalThis, "open").mockReturnValue(null);
	onTestFinished(() => {
		for (const it of document.querySelectorAll("kv-modal")) it.remove();
	});
	server.reply = ({ url }) =>
		url.includes("bet_slips")
			? { betSlip: { id: 41 }, bets: [] }
			: { oddsExchange: { id: 41, bookId: 30 }, books: [{ id: 30 }] };
	// Splicing empties the log, so each call gives only the addresses requested since the last
	// one.
	const asked = () => server.requests.splice(0).map(({ url }) => url);

	await showPool(bet("fantasy"));
	expect(opened).toHaveBeenCalledWith("/dashboard/41/91");
	await showPool(bet("exchange"));
	expect(document.querySelector("kv-moxley-exchange-details")).toBeTruthy();
	expect(asked().join()).not.toContain("bet_slips");
	await showPool(bet("moxley"), "Slip 41");
	expect(document.querySelector("kv-bet-slip-details")).toBeTruthy();
	// `showPool` doesn't wait for the slip's module or data, so the request has to be polled for.
	await expect.poll(() => asked().join()).toContain("/bet_slips/41");
	await frames();
});
