/*
 * Places a slip on a real page with a server that answers from the test, and checks the texts
 * drawn for it. The first test covers the kinds of picks and a bet that gave its stake back, the
 * second the amount that can be won. Slips load after they are placed, so both tests poll before
 * they trust what they read.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import texts from "../../../../sandbox/texts/en/bet_slip_details.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, place, useTexts } from "../../lib/testing";
import { book } from "../../lib/testing/book";
import { match } from "../../lib/testing/match";
import { RealPlayer } from "../../models";
import { config } from "../../services/config";
import type { BetSlipDetails } from "./bet-slip-details";
import "./bet-slip-details";

beforeAll(() => useTexts({ bet_slip_details: texts }));

test("a placed slip shows what was picked, at which prices, and what has come of it", async () => {
	// This setting also stands for the test below, which expects amounts in ₹ too.
	config.currency = "₹";
	const game = match("football", { teams: ["Wexham", "Fjord"] });
	const [realTeamId, away] = game.realTeamIds ?? [];
	const realMatchId = game.id;
	const [luca, ivo] = ["Luca", "Ivo"].map((firstName, index) =>
		RealPlayer.create({ id: 401 + index, firstName, lastName: "Rossi" }),
	);
	const winner = book("match", "goals", [
		{ odds: 2, realMatchId, realTeamId },
		{ odds: 3, realMatchId, draw: true },
		{ odds: 4, realMatchId, realTeamId: away },
	]);
	// Only Luca has a result, so only his name is followed by a number, although Ivo is the one
	// picked.
	const duel = book("duel", "points", [
		{ odds: 1.8, realMatchId, realPlayerId: luca?.id, result: 7 },
		{ odds: 1.9, realMatchId, realPlayerId: ivo?.id },
	]);
	const total = book("total", "goals", [
		{ odds: 1.8, realMatchId, over: true, value: 3 },
		{ odds: 1.9, realMatchId, over: false, value: 3 },
	]);
	const handicap = book("duel", "goals", [
		{ odds: 3.6, realMatchId, realTeamId, value: -1 },
		{ odds: 1.3, realMatchId, realTeamId: away, value: 2 },
	]);
	const toNil = book("vnil", "goals", [{ odds: 3.2, realMatchId, realTeamId }]);
	const picks = [
		winner.odds[1],
		winner.odds[2],
		duel.odds[1],
		total.odds[1],
		handicap.odds[0],
		toNil.odds[0],
	];
	server.reply = () => ({
		betSlip: {
			id: 271,
			stake: 10,
			maxWin: 640,
			status: "won",
			createdAt: "2027-01-16T14:30:00Z",
		},
		bets: picks.map((odds, index) => ({
			id: index + 1,
			betSlipId: 271,
			oddsId: odds?.id,
			lockedOdds: 2,
			// The first one gives its stake back.
			status: index ? "won" : "draw",
		})),
	});
	const view = await place<BetSlipDetails>(
		'<kv-bet-slip-details slip="271"></kv-bet-slip-details>',
	);
	const all = (selector: string) =>
		[...(view.shadowRoot?.querySelectorAll(selector) ?? [])].map(
			(one) => one.textContent,
		);
	await expect.poll(() => all("li")).toHaveLength(picks.length);
	// The date is skipped. Six bets at 2 would pay 10 × 64 = 640, but the first one is a draw and
	// counts no more: five give 32, and 10 × 32 = 320.
	expect(all("dd").slice(1)).toEqual(["₹10.00", "Won", "₹320.00", "32.00"]);
	// Other outcomes of the match are nobody's opponents, and only the chosen side of a line shows.
	expect(all(".row .name, .row > .soft, .row .label")).toEqual([
		"Draw",
		"no winner",
		"Fjord",
		"to win",
		"Ivo Rossi",
		"against",
		"Luca Rossi7",
		"Under 2.5 goals",
		"Wexham (-1.5)",
		"Handicap",
		"Wexham",
		"to win without conceding",
	]);
	// Only picks of a team mark a side of the match: the draw, the duel of players and the total
	// leave both unmarked.
	expect(all(".match .own")).toEqual(["Fjord", "Wexham", "Wexham"]);
	await expectAccessible(view);
});

test("what can be won is what the slip pays, to the cent", async () => {
	const id = 272;
	server.reply = () => ({
		betSlip: { id, stake: 100, maxWin: 200.4, createdAt: "2027-01-16" },
		// 2.004 in all
		bets: [1.67, 1.2].map((lockedOdds, index) => ({
			...{ id: id + index, betSlipId: id, lockedOdds },
		})),
	});
	const view = await place<BetSlipDetails>(
		`<kv-bet-slip-details slip="${id}"></kv-bet-slip-details>`,
	);
	// 1.67 × 1.2 = 2.004, and 100 times that is 200.40. Odds rounded to 2.00 first would give
	// 200.00.
	await expect
		.poll(() => view.shadowRoot?.querySelector(".possible_win dd")?.textContent)
		.toBe("₹200.40");
});
