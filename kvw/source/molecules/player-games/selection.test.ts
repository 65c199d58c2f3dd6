/*
 * Checks which matches `selected` picks for a type, sport, position and limit, and in which order,
 * and what `stageRanks` adds up for one round of cycling. The matches are built from short tables
 * and compared by name.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import { match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { selected, stageRanks } from "./selection";

/** Matches by name, from texts such as "2 confirmed": the round and the status. */
const season = (
	sport: SportName,
	all: Record<string, [gameweek: number, status: string, more?: object]>,
) =>
	Object.entries(all).map(([name, [gameweek, status, more]]) =>
		match(sport, { gameweek, status, details: { name, ...more }, ...more }),
	);

/**
 * Joins the names into one text, so that a comparison checks the order as well as the choice.
 */
const names = (...values: Parameters<typeof selected>) =>
	selected(...values)
		.map(({ name }) => name)
		.join(" ");

test("a match is in the past, the last first, or to come, or being played", () => {
	const matches = season("football", {
		friendly: [0, "confirmed"],
		first: [1, "confirmed"],
		second: [2, "ended"],
		off: [3, "cancelled"],
		now: [4, "live"],
		next: [5, "pending"],
		last: [6, "pending"],
	});
	// The match of round 0, the cancelled one and the live one appear in neither list.
	expect(names(matches, { type: "history" })).toBe("second first");
	// The limit counts from the latest match, so the second round stays and the first goes.
	expect(names(matches, { type: "history", limit: 1 })).toBe("second");
	expect(names(matches, { type: "fixtures" })).toBe("next last");
});

test.each(["cc_ski", "biathlon"] as const)(
	"in %s people have the races of their own, managers all",
	(sport) => {
		const matches = season(sport, {
			hers: [1, "confirmed", { tag: "women" }],
			his: [1, "confirmed", { tag: "men" }],
		});
		// The position is compared with the tag of the race; "manager" matches no tag and gets
		// both races.
		const shown = (position: string) =>
			names(matches, { type: "history", sport, position });
		expect(shown("women")).toBe("hers");
		expect(shown("manager")).toBe("his hers");
	},
);

test("a golf tournament is one event, and so is a stage with its climbs", () => {
	// Bout 0 is the tournament as a whole and the others are its days. Of five entries two remain,
	// the later round first.
	const golf = season("golf", {
		Open: [1, "confirmed", { bout: 0 }],
		day1: [1, "confirmed", { bout: 1 }],
		day4: [1, "confirmed", { bout: 4 }],
		Masters: [2, "confirmed", { bout: 0 }],
		day: [2, "confirmed", { bout: 4 }],
	});
	expect(names(golf, { type: "history", sport: "golf" })).toBe("Masters Open");
	const tour = season("cycling", {
		stage: [1, "pending", { bout: 0 }],
		climb: [1, "pending", { bout: 1 }],
	});
	expect(names(tour, { type: "fixtures", sport: "cycling" })).toBe("stage");
});

test("a stage gathers the rider's climbs and sprints, and no other day's", () => {
	const part = (gameweek: number, matchType: string, stats: object) =>
		played(match("cycling", { gameweek, details: { matchType } }), {
			position: "support",
			stats,
		});
	// Only parts 2 to 4 should count. The normal part has a climb rank as well, which would be
	// counted twice; the empty sprint has no rank to add; the last climb belongs to round 3.
	const stats = [
		part(2, "normal", { rank: 9, climb0_rank1: 1 }),
		part(2, "climb", { rank: 1, climb0_rank1: 1 }),
		part(2, "sprint", { rank: 3, sprint_rank3: 1 }),
		part(2, "climb", { rank: 2, climb1_rank2: 1 }),
		part(2, "sprint", {}),
		part(3, "climb", { rank: 1, climb0_rank1: 1 }),
	];
	const [, first, sprint, second] = stats;
	// Makes sure that the climb is worth something, as the sums below would also agree if all
	// points were 0.
	expect(first?.climbPoints).toBeGreaterThan(0);
	expect(stageRanks(stats, 2)).toEqual({
		climbRanks: [1, 2],
		climbPoints: (first?.climbPoints ?? 0) + (second?.climbPoints ?? 0),
		sprintRanks: [3],
		sprintPoints: sprint?.sprintPoints,
	});
});
