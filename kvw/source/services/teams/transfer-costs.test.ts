/*
 * Follows a sold player from the tracking of transfers to the price he brings. A pick is tracked,
 * then the team is reported empty, which leaves him among the incomplete transfers, and his sale
 * is priced from there. The tests cover a tournament over several rounds, where part of a rise is
 * kept back, and one of a single round, where it is not.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { entry, pick } from "../../lib/testing/entry";
import { GameweekPrice, MatchInCollection, SeasonPrice } from "../../models";
import { initTracking, state, trackTransfers } from "../track-transfers";
import { priceOf, saleOf } from "./transfer-costs";

test("prices are those of today, in the season that is played", () => {
	const gameweek = entry();
	const sold = pick(gameweek, { paid: 7, price: 7.5 });
	const { realPlayerId } = sold;
	// The price of 30 is the newer one but belongs to another season, so it must not count.
	SeasonPrice.create([
		{ id: 1, realPlayerId, seasonId: 1, price: 30, createdAt: "2027-05-01" },
		{
			id: 2,
			realPlayerId,
			seasonId: sold.season?.id,
			price: "8",
			createdAt: "2027-03-01",
		},
	]);
	// The order matters: the pick has to be known before the empty list can show that he is gone.
	initTracking([sold]);
	trackTransfers([]);
	const [player] = state().incompletes;
	if (!player) throw new Error("Nobody was sold.");
	expect(priceOf(gameweek, player)).toBe(8);
	// He was bought at 7 and costs 8 today. Half of the rise stays behind, so he brings 7.5, and
	// the tax is 8 - 7.5 = 0.5.
	expect(saleOf(gameweek, player)).toEqual({ price: 7.5, tax: 0.5 });
	// Measured against 8.5, today's 8 is no rise: he brings the full 8.
	gameweek.initialPrices = { [realPlayerId]: 8.5 };
	expect(saleOf(gameweek, player)).toEqual({ price: 8, tax: 0 });
});

test("in a single round nothing is kept back", () => {
	const gameweek = entry({ rounds: [2] });
	const sold = pick(gameweek, { paid: 4, price: 30 });
	const { realPlayerId, realTeamId, season } = sold;
	// Round 2 of the tournament is played in round 12 of the season, so the price is 6 and not the
	// 9 of round 11.
	MatchInCollection.create({
		id: 1,
		matchCollection: gameweek.tournament?.matchCollection,
		gameweek: 2,
		realMatch: {
			id: 1,
			gameweek: 12,
			seasonId: season?.id,
			realTeamIds: [realTeamId],
		},
	});
	const price = { realPlayerId, realTeamId, seasonId: season?.id };
	GameweekPrice.create([
		{ id: 1, ...price, gameweek: 11, price: 9 },
		{ id: 2, ...price, gameweek: 12, price: 6 },
	]);
	initTracking([sold]);
	trackTransfers([]);
	const [player] = state().incompletes;
	// Paid 4 and worth 6, he still brings the whole 6.
	expect(player && saleOf(gameweek, player)).toEqual({ price: 6, tax: 0 });
	expect(gameweek.totalCost).toBe(6);
});
