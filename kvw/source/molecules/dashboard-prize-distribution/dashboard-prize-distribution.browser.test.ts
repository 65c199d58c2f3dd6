/*
 * Checks which prizes the panel puts on its podium for open, free, jackpot, unpaid and closed
 * tournaments, and that a press opens the full table. `show` makes a tournament with a pool of
 * 1,000 in progress, lets a test override any of that, and returns the shadow root. `podium` then
 * reads the cups as they stand on the screen.
 */
import { beforeAll, expect, test, vi } from "vitest";
import prize_distribution from "../../../../sandbox/texts/en/prize_distribution.json";
import { place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { config } from "../../services/config";
import type { DashboardPrizeDistribution } from "./dashboard-prize-distribution";
import "./dashboard-prize-distribution";

// Amounts and sentences are compared as text, so the currency format and the English texts must be
// there before the first panel. The returned promise makes the tests wait for them.
beforeAll(() => {
	config.currencyTemplate = "{currency}{amount}";
	return useTexts({ prize_distribution });
});

const show = async (fields: object) => {
	const { id } = tournament({
		status: "in_progress",
		prizePoolAmount: 1000,
		...fields,
	});
	const panel = await place<DashboardPrizeDistribution>(
		`<kv-dashboard-prize-distribution tournament="${id}"></kv-dashboard-prize-distribution>`,
	);
	return panel.shadowRoot as ShadowRoot;
};

/** The podium from left to right. */
const podium = (root: ShadowRoot) =>
	[...root.querySelectorAll("li")]
		.sort(
			(a, b) => a.getBoundingClientRect().left - b.getBoundingClientRect().left,
		)
		.map((cup) =>
			[
				cup.className,
				cup.querySelector("kv-icon")?.getAttribute("name"),
				cup.textContent,
			].join(" "),
		);

// The cups are read by position, so with three of them the second stands left of the first. For 4
// and 7 entries they add up to the pool, 650 + 350 = 1,000. With 30 there are six paid places, of
// which the podium shows three.
test.each([
	[4, 1, ["first cups--1 €1,000"]],
	[7, 2, ["first cups--1 €650", "second cups--2 €350"]],
	[30, 6, ["second cups--2 €250", "first cups--1 €370", "third cups--3 €150"]],
])("%i entries have %i paid places: %j", async (entries, count, cups) => {
	const root = await show({ fantasyTeamsCount: entries });
	expect(root.querySelector("h3")?.textContent).toBe(`Paid places: ${count}`);
	await vi.waitFor(() => expect(podium(root)).toEqual(cups));
});

// With no pool and no entries the guarantee of 10 is what the first place shows.
test("a guarantee is there to be won before anybody enters", async () => {
	const free = { buyIn: 0, fantasyTeamsCount: 0, prizePoolAmount: 0 };
	const root = await show({ ...free, guaranteedPrizePoolAmount: 10 });
	await vi.waitFor(() => expect(podium(root)).toEqual(["first cups--1 €10"]));
});

test("a jackpot pays no places: the best share it", async () => {
	const root = await show({
		prizeDistributionType: "jackpot",
		details: { jackpotLimits: { 1: 0.5, 12: 0.9 } },
	});
	// The larger of the two limits sets the amount: 0.9 x 1,000 = 900.
	await vi.waitFor(() => expect(podium(root)).toEqual(["first cups--1 €900"]));
	expect(root.textContent).toContain("Shared by the best");
	expect(root.textContent).not.toContain("Paid places");
});

test.each([
	[{ prizePoolAmount: 0 }, "No prize money in this game"],
	[{ status: null }, "No prize money in this game"],
	[
		{
			status: "cancelled",
			prizeDistributionType: "jackpot",
			details: { jackpotLimits: { 8: 1 } },
		},
		"Called off: no prizes are paid",
	],
])("%o pays nothing", async (fields, text) => {
	const root = await show(fields);
	// The whole text is compared, so a cup, heading or button beside the sentence would fail. The
	// cancelled case has a jackpot that would pay in full, and still shows none.
	expect(root.textContent).toBe(text);
});

test("a closed tournament shows who stands on the podium, and no one below it", async () => {
	// The id is made of tournament, rank and payout, so two entries sharing a rank need different
	// payouts: 70010 + 1 + 400 and 70010 + 1 + 390.
	const win = (tournamentId: number, ...places: [number, number][]) =>
		FantasyTeam.create(
			places.map(([rank, payout]) => ({
				id: tournamentId * 10 + rank + payout,
				tournamentId,
				rank,
				payout,
			})),
		);
	// Rank 4 is paid but below the podium, and rank 2 has won nothing, so neither gets a cup. Both
	// firsts do.
	win(7001, [4, 50], [1, 400], [2, 0], [1, 390]);
	const root = await show({ id: 7001, status: "closed" });
	const cups = ["first cups--1 €400", "first cups--1 €390"];
	// Two first cups may stand either way round, hence the sorting on both sides.
	await vi.waitFor(() => expect(podium(root).sort()).toEqual(cups.sort()));
	// Only somebody's own entry has been loaded.
	win(7002, [9, 20]);
	// Rank 9 is no place on the podium, so it stays empty, but the button to all prizes remains.
	const other = await show({ id: 7002, status: "closed" });
	expect(podium(other)).toEqual([]);
	expect(other.querySelector("kv-button")).not.toBeNull();
});

test("a press opens all prizes", async () => {
	// Both loads are replaced, so opening the table asks no server.
	vi.spyOn(User, "load").mockResolvedValue({});
	vi.spyOn(Tournament.prototype, "load").mockResolvedValue({});
	const root = await show({});
	root.querySelector("kv-button")?.click();
	// The modal opens in the document, outside the panel. `waitFor` tries again whenever its
	// function throws, so the error means "not yet".
	const table = await vi.waitFor(() => {
		const found = document.querySelector("kv-modal kv-prize-distribution");
		if (!found?.shadowRoot) throw new Error("no table");
		return found;
	});
	expect(table.getAttribute("tournament")).toBe(
		root.host.getAttribute("tournament"),
	);
	// Nothing else here takes the modal out of the document, and it would still be there for a
	// later test.
	table.closest("kv-modal")?.remove();
});
