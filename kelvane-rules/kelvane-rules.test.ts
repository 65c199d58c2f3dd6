/*
 * Holds the rule tables against each other, since the compiler cannot see whether their numbers
 * and names agree. The formation tests check that a squad can be filled, the name tests check ids
 * and their order, and the points tests check that ladders and bands match the entries that pay
 * for them. Most cases are generated from the tables, so a new game type or sport is covered as
 * soon as it is entered; the rest pin chosen values.
 */
import { describe, expect, test } from "vitest";
import {
	formations,
	type GameType,
	gameTypes,
	inverseSports,
	ladders,
	largestBench,
	type PositionName,
	positionArray,
	positions,
	ranges,
	rules,
	sportPositions,
	sports,
	sportsArray,
} from "./index";

const total = (players: Readonly<Record<string, number>>) =>
	Object.values(players).reduce((sum, count) => sum + count, 0);

/**
 * Rounds the id down to a multiple of ten: `biathlon_women` is 112, which leads to 110, and
 * `flexi_six` is 4, which leads to 0.
 */
const sportOf = (gameType: GameType) =>
	inverseSports[Math.floor(gameTypes[gameType] / 10) * 10];

describe("formations", () => {
	const all = Object.entries(formations) as [
		GameType,
		(typeof formations)[GameType],
	][];

	test.each(all)("%s can be completed", (gameType, formation) => {
		const fielded = sportPositions[gameType] ?? sportPositions.default;
		let least = 0;
		let most = 0;
		let squad = 0;
		for (const position of Object.keys(formation.min) as PositionName[]) {
			// A position missing from a table becomes NaN, which fails the comparisons below. Only
			// the positions of `min` are visited, so `max.substitutes` does not count as one.
			const min = formation.min[position] ?? Number.NaN;
			const max = formation.max[position] ?? Number.NaN;
			const maxTotal = formation.max_total[position] ?? Number.NaN;
			expect(positions).toHaveProperty(position);
			expect(min).toBeLessThanOrEqual(max);
			expect(max).toBeLessThanOrEqual(maxTotal);
			least += min;
			most += max;
			squad += maxTotal;
		}
		// Some line-up has exactly `active` players only if the minimums do not exceed that number
		// and the maximums reach it. For `basket` both sums are 2 + 2 + 2 + 2 + 1 = 9, the same as
		// `active`.
		expect(least).toBeLessThanOrEqual(formation.active);
		expect(most).toBeGreaterThanOrEqual(formation.active);

		const { defaults, max_substitutions: largest } = formation;
		// An absent default size falls back to the largest one, as `Formation` describes, so the
		// squad must have room for the bench that a new tournament really gets.
		const bench =
			(defaults.substitutes ?? largest.substitutes ?? 0) +
			(defaults.goalkeeper_substitutes ?? largest.goalkeeper_substitutes ?? 0);
		expect(squad).toBeGreaterThanOrEqual(formation.active + bench);

		// Whoever can be picked has a place.
		expect(Object.keys(formation.min)).toEqual(
			expect.arrayContaining([...fielded]),
		);
	});

	// The last row is no known game type and has to give an empty bench instead of an error.
	test.each([
		["football", 3, 1],
		["five_a_side", 2, 1],
		["six_a_side", 1, 1],
		["flexi_five", 3, 0],
		["hockey", 2, 1],
		["golf", 0, 0],
		["curling", 2, 0],
		["poker", 1, 0],
		["chess", 0, 0],
	])(
		"the largest bench of %s has %d players and %d goalkeepers",
		(gameType, substitutes, goalkeeperSubstitutes) => {
			expect(largestBench(gameType)).toEqual({
				substitutes,
				goalkeeperSubstitutes,
			});
		},
	);

	test("a cycling team has exactly thirteen places, three of them for support riders", () => {
		const { min, max, active } = formations.cycling;
		expect(min).toEqual(max);
		expect(total(min)).toBe(active);
		expect(min.support).toBe(3);
	});
});

describe("names", () => {
	test.each([
		["cc_ski_mixed", "cc_ski"],
		["biathlon_women", "biathlon"],
		["flexi_six", "football"],
		["rugby_union", "rugby_union"],
	] as const)("%s belongs to %s", (gameType, sport) => {
		expect(sportOf(gameType)).toBe(sport);
	});

	test("no two sports, game types or positions share an id", () => {
		// Each table is checked by itself, because the sports appear again among the game types
		// with the same ids.
		for (const ids of [sports, gameTypes, positions]) {
			const values = Object.values(ids);
			expect(new Set(values).size).toBe(values.length);
		}
	});

	test("the lists are in the order of the ids", () => {
		// `sportsArray` follows the handwritten order of `ruleSets` and is not sorted anywhere, so
		// this catches a misplaced, missing or repeated sport.
		expect(sportsArray).toEqual(
			Object.keys(sports).sort(
				(a, b) =>
					sports[a as keyof typeof sports] - sports[b as keyof typeof sports],
			),
		);
		expect(positionArray.slice(0, 2)).toEqual(["goalkeeper", "defender"]);
		expect(positionArray.slice(-2)).toEqual(["back_outside", "player"]);
	});
});

describe("points", () => {
	const tables = Object.entries(rules);

	test.each(tables)(
		"%s: every entry earns something for somebody known",
		(_, table) => {
			for (const [key, entry] of Object.entries(table ?? {})) {
				// Records hold the counts under the camel-case form of the key.
				expect(key).toMatch(/^[a-z]+\d*(_[a-z0-9]+)*$/);
				// Brings both forms of an entry to points by position. `n` is a number of events
				// and not a position, so it is blanked and then dropped by the filter, together
				// with zero points.
				const points =
					typeof entry === "number"
						? { all: entry }
						: { ...entry, n: undefined };
				const earned = Object.entries(points).filter(([, value]) => value);
				expect(earned, key).not.toHaveLength(0);
				for (const [position] of earned) {
					expect(position === "all" || position in positions, key).toBe(true);
				}
			}
		},
	);

	test.each(Object.entries(ladders))("the ladders of %s fall", (sport, all) => {
		for (const [name, ladder] of Object.entries(all ?? {})) {
			for (const [index, points] of ladder.entries()) {
				// The last place is compared with 0, so the points must fall strictly and still be
				// positive at the end.
				expect(points).toBeGreaterThan(ladder[index + 1] ?? 0);
			}
			const table = rules[sport as keyof typeof ladders];
			// The table must stop where the ladder does: a ladder `rank` with ten places needs
			// `rank10` and must not have `rank11`.
			expect(table).toHaveProperty(`${name}${ladder.length}`);
			expect(table).not.toHaveProperty(`${name}${ladder.length + 1}`);
		}
	});

	test("cycling pays by role, and the manager for the first five places", () => {
		expect(rules.cycling.rank1).toEqual({
			captain: 200,
			sprinter: 200,
			climber: 300,
			tempo: 300,
			youth: 400,
			support: 400,
			manager: 160,
		});
		expect(rules.cycling.rank5).toHaveProperty("manager", 20);
		expect(rules.cycling.rank6).not.toHaveProperty("manager");
		expect(rules.cycling.finished).not.toHaveProperty("manager");
		expect(rules.cycling.climb4_rank1).toHaveProperty("youth", 12);
	});

	test("cross-country skiing pays men and women alike", () => {
		expect(rules.cc_ski.rank4).toEqual({ men: 50, women: 50, manager: 7 });
		expect(rules.cc_ski.heat1_rank6).toEqual({ men: 1, women: 1 });
		expect(rules.cc_ski.heat_pass).toEqual({ men: 5, women: 5 });
	});

	test("every cricket band has points", () => {
		for (const [name, range] of Object.entries(ranges.cricket ?? {})) {
			// The match formats share their points: `economy_t20` and `economy_odi` both look for
			// keys such as `economy_great`.
			const rate = name.replace(/_(t20|odi)$/, "");
			// Takes out the two settings, so that only the names of bands remain. A band that a
			// rate leaves out needs no points.
			const { min_n, factor, ...bands } = range;
			for (const band of Object.keys(bands)) {
				expect(rules.cricket).toHaveProperty(`${rate}_${band}`);
			}
		}
	});
});
