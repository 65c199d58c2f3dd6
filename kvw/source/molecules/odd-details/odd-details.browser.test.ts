/*
 * Checks the four figures shown for an outcome, and which sides of a line appear. The books and
 * bets are made once for all tests, so a test that changes them has to put them back.
 */
import { expect, test } from "vitest";
import { place } from "../../lib/testing";
import { book } from "../../lib/testing/book";
import { Bet, BetSlip } from "../../models/betting";
import type { Odds } from "../../models/odds";
import type { OddDetails } from "./odd-details";
import "./odd-details";

const back = (odds: Odds | undefined, stake: number, lockedOdds: number) =>
	Bet.create({ odds, lockedOdds, betSlip: BetSlip.create({ stake }) });

const duel = book("duel", "points", [
	{ odds: 2, realPlayerId: 1 },
	{ odds: 2, realPlayerId: 2 },
]);
// The locked odds count, not the outcome's own 2: (10 × 2 + 30 × 3) / 40 = 2.75. A win costs 10 ×
// 1 + 30 × 2 = 70, and the 50 on the other player leaves 50 − 70 = −20.
back(duel.odds[0], 10, 2);
back(duel.odds[0], 30, 3);
back(duel.odds[1], 50, 1);

const line = book("pivot", "points", [
	{ odds: 2, realPlayerId: 1, value: 3, over: true },
	{ odds: 2, realPlayerId: 1, value: 3, over: false },
]);
back(line.odds[0], 10, 2);

const match = book("match", "goals", [{ odds: 2 }]);

/**
 * Outside of duels a potential loss is marked as negative even at 0, hence "-0.00".
 */
const none = ["0.00", "0.00", "-0.00", "0.00"];
const over = ["2.00", "10.00", "-10.00", "-10.00"];
const under = ["0.00", "0.00", "-0.00", "10.00"];

/** Losses are marked by their colour, which stands here as a sign. */
const read = ({ shadowRoot }: OddDetails) =>
	[...(shadowRoot?.querySelectorAll("dd") ?? [])].map(
		({ className, textContent = "" }) =>
			className === "negative"
				? `-${textContent.replace("-", "")}`
				: textContent,
	);

test.each([
	["a duel's player", duel, "", ["2.75", "40.00", "-70.00", "-20.00"]],
	["a match without bets", match, "", none],
	["both sides of a line", line, "", [...under, ...over]],
	["the over side", line, "underodd", over],
	["the under side", line, "overodd", under],
])("%s", async (_, { id }, side, expected) => {
	const details = await place<OddDetails>(
		`<kv-odd-details book="${id}" ${side}></kv-odd-details>`,
	);
	expect(read(details)).toEqual(expected);
});

test("a list that is sorted anew leaves the figures with their outcome", async () => {
	const details = await place<OddDetails>(
		`<kv-odd-details book="${duel.id}"></kv-odd-details>`,
	);
	// This remembers the outcome with 50 staked. Once the odds are reversed, place 1 holds the one
	// with 40, so going by the index would fail.
	details.bookIndex = 1;
	duel.odds.reverse();
	expect(details.shown.map((odds) => odds?.totalStake)).toEqual([50]);
	// The other tests share this book.
	duel.odds.reverse();
});
