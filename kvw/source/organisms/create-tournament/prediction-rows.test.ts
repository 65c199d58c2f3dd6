/*
 * Pins down the points that predictionRows gives to gameweeks, and when PredictionRows keeps or
 * drops them. The cups are built by cup, and pointsIn turns each row into one short string, so a
 * table of cases can be compared at a glance.
 */
import { expect, test } from "vitest";
import type { RealMatch } from "../../models/real-match";
import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";
import { PredictionRows } from "./prediction-rows";

const gameweek = (round: number | "", groupStage: boolean): MatchGroup => ({
	gameweek: round,
	matches: { [round]: { groupStage } as unknown as RealMatch },
	teams: {},
	gameweeks: {},
});

/** So many rounds in groups, and so many play-offs. */
const cup = (groups: number, playOffs: number) =>
	Array.from({ length: groups + playOffs }, (_, index) =>
		gameweek(index + 1, index < groups),
	);

/**
 * The order in each string is presence, result, winner, qualification.
 */
const pointsIn = (gameweeks: MatchGroup[], rows = new PredictionRows()) =>
	rows
		.of(undefined, gameweeks)
		.map(({ presence, qualification, result, winner }) =>
			[presence, result, winner, qualification].join(" "),
		);

/**
 * Three group rounds, where a right result and a right winner count 1 each.
 */
const GROUPS = ["0 1 1 0", "0 1 1 0", "0 1 1 0"];

// With 3 and 5 there are 8 rounds: the fifth has index 4, so it earns 4 - 8 + 7 = 3, and the last
// one 8 - 3 = 5.
test.each([
	[3, 5, [...GROUPS, "1 0 0 1", "0 0 0 3", "0 0 0 4", "0 0 0 0", "0 0 7 5"]],
	[3, 4, [...GROUPS, "1 0 0 1", "0 0 0 4", "0 0 0 0", "0 0 7 4"]],
	[3, 2, [...GROUPS, "1 0 0 0", "0 0 7 2"]],
	[0, 4, ["0 0 0 3", "0 0 0 4", "0 0 0 0", "0 0 7 1"]],
	[0, 1, ["0 0 7 0"]],
])(
	"%d rounds in groups and %d play-offs are worth %j",
	(groups, playOffs, points) => {
		expect(pointsIn(cup(groups, playOffs))).toEqual(points);
	},
);

test("typed points stay until there are other gameweeks, or another tournament", () => {
	const rows = new PredictionRows();
	const [first, second] = [{}, {}];
	const winners = (tournament: object, gameweeks: MatchGroup[]) =>
		rows.of(tournament, gameweeks).map(({ winner }) => winner);

	// What was worked out for an empty gameweek says nothing of its matches.
	expect(winners(first, [gameweek("", false)])).toEqual([7]);
	// The count is still one, but the stored round is "", so the row is worked out anew.
	expect(winners(first, [gameweek(2, true)])).toEqual([1]);

	// Writes into the very row that was handed out, which the next call returns again.
	Object.assign(rows.of(first, [gameweek(2, true)])[0] ?? {}, { winner: "9" });
	expect(winners(first, [gameweek(5, true)])).toEqual(["9"]);
	expect(rows.of(first, [gameweek(5, true)])[0]?.round).toBe(5);
	expect(winners(second, [gameweek(5, true)])).toEqual([1]);
	expect(winners(second, cup(1, 1))).toEqual([1, 7]);
});
