/*
 * Tests that a stored form loses the matches that have begun, and the gameweeks and teams left
 * without any.
 */
import { expect, test } from "vitest";
import { stillToCome } from "./restore";

test("what has begun since a form was stored stays out, with the teams that play nothing else", () => {
	const match = (minutes: number, ...realTeamIds: number[]) => ({
		startTime: new Date(Date.now() + minutes * 60_000).toISOString(),
		realTeamIds,
	});
	const team = {};
	// Keeps teams 1 and 3 in gameweek 3, while 2 and 4 go with match 8.
	const later = match(5, 1, 3);
	expect(
		stillToCome([
			{ gameweek: 2, matches: { 7: match(-5, 1, 2) }, teams: { 1: team } },
			{
				gameweek: 3,
				matches: { 8: match(-5, 2, 4), 9: later },
				teams: { 1: team, 2: team, 3: team, 4: team },
			},
		]),
	).toEqual([
		{ gameweek: 3, matches: { 9: later }, teams: { 1: team, 3: team } },
	]);
});
