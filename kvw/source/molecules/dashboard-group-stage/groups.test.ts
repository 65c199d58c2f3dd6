/*
 * Works out foretold group tables with `groupsOf` and checks places and points against real
 * results. `play` makes the matches, `forecast` pins one score to each by its index and adds the
 * two sent places, and `places` gives the real order. The matches must therefore come in the order
 * A-B, B-C, C-A.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { match } from "../../lib/testing/match";
import { CupResults } from "../../models/cup-results";
import { Prediction } from "../../models/prediction";
import { PredictionRule } from "../../models/prediction-rule";
import type { RealMatch } from "../../models/real-match";
import { RealTeam } from "../../models/real-team";
import { groupsOf, hasRightPlace } from "./groups";

/**
 * One counter serves every record given an id here, so no two of them share one.
 */
let ids = 1;

const [a, b, c] = ["A", "B", "C"].map(
	(name) => RealTeam.create({ id: ids++, uid: name, name }).id,
) as [number, number, number];

const play = (realTeamIds: number[], fields: object = {}): RealMatch =>
	match("football", {
		realTeamIds,
		status: "ended",
		details: { groupStage: "A" },
		...fields,
	});

/** A beats B, B and C draw, C loses to A by three. A and B go on. */
const forecast = (matches: RealMatch[]) => [
	...[
		[2, 0],
		[1, 1],
		[0, 3],
	].map((score, index) =>
		Prediction.create({
			id: ids++,
			type: "outcome",
			realMatchId: matches[index]?.id,
			score,
		}),
	),
	...[a, b].map((realTeamId, index) =>
		Prediction.create({
			id: ids++,
			type: "table",
			realTeamId,
			rank: index + 1,
		}),
	),
];

/**
 * Five points for a right place, so the totals below are multiples of 5.
 */
const predictionRules = [PredictionRule.create({ id: ids++, presence: 5 })];
const places = (...order: number[]) =>
	order.map((realTeamId, index) =>
		CupResults.create({ id: ids++, realTeamId, rank: index + 1 }),
	);

test("the foretold scores make up a table, whose right places earn points once the group is over", () => {
	const matches = [play([a, b]), play([b, c]), play([c, a])];
	const predictions = forecast(matches);
	// C and B change places against the forecast, so B's sent 2 misses its real 3. C was not sent
	// at all, and A alone earns: 1 x 5.
	const cupResults = places(a, c, b);
	const [group] = groupsOf({ predictions, cupResults, predictionRules });
	const table = group?.table.map(({ points, rank, realRank, team }) => [
		team.id,
		points,
		rank,
		realRank,
	]);
	// B and C have a point each; B stands higher because it lost by two goals and C by three.
	expect(table).toEqual([
		[a, 6, 1, 1],
		[b, 1, 2, 3],
		[c, 1, 3, 2],
	]);
	expect([group?.points, group?.lastPending]).toEqual([5, undefined]);
});

test("the place of a team that wasn't sent on earns nothing, though it is right", () => {
	const matches = [play([a, b]), play([b, c]), play([c, a])];
	const cupResults = places(a, b, c);
	const predictions = forecast(matches);
	const [group] = groupsOf({ predictions, cupResults, predictionRules });
	// C is third in both tables, but without a sent rank it doesn't count: 2 x 5 = 10.
	expect(group?.table.map(hasRightPlace)).toEqual([true, true, false]);
	expect(group?.points).toBe(10);
});

test("until its last match nothing of the real table counts", () => {
	// The later of the two open matches is put in the middle of the list, so it has to be found by
	// its time and not by its position.
	const last = { status: "pending", startTime: "2027-06-20T18:00:00Z" };
	const next = { status: "pending", startTime: "2027-06-18T18:00:00Z" };
	const matches = [play([a, b]), play([b, c], last), play([c, a], next)];
	const [group] = groupsOf({
		predictions: forecast(matches),
		cupResults: places(a, b, c),
		predictionRules,
	});
	expect(group?.lastPending).toBe(matches[1]);
	expect(group?.points).toBe(0);
	// The real places were handed in, yet they stay hidden while a match is open.
	expect(group?.table.every(({ realRank }) => !realRank)).toBe(true);
});
