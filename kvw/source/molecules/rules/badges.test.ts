/*
 * Checks which rules badgesOf tells of a tournament, in which order and under which text and icon
 * names. The tournaments come from a helper that takes fields and a setting with the rounds, and
 * the expected lists are exact where order or absence matters.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { tournament } from "../../lib/testing/tournament";
import { Wildcard } from "../../models/wildcard";
import { badgesOf } from "./badges";

const several = { rounds: [12, 13, 14] };
const usual = ["scoreCalc", "playersPerTeam"];

/**
 * Joins text key and icon to one string, as in "normal normal-15", and writes the name once where
 * both are equal.
 */
const badges = (
	fields: object,
	setting?: Parameters<typeof tournament>[1],
): string[] =>
	badgesOf(tournament(fields, setting)).map(({ full, icon }) =>
		icon === full ? full : `${full} ${icon}`,
	);

test("a tournament's rules stand in a fixed order, with a number in text and icon", () => {
	expect(badges({ gameType: "football", captains: 1 })).toEqual([
		"singleGameweek single-gameweek",
		"normal normal-15",
		"scoreCalc score-calc",
		"playersPerTeam players-per-team",
		"captainPoints captain-points",
		"substitutes.zero substitutes-zero",
		"budgetLimit budget-limit",
		"tiebreakFunds tiebreak-funds",
	]);
	// Covers the numbers' edges: a total of 0 transfers is still told, as only null or undefined
	// leaves that rule out; 4 teams lie beyond the numerals and become "other"; 3 substitutes are
	// "other" in the text but "three" in the icon.
	const season = tournament(
		{
			gameType: "five_a_side",
			prizeDistributionType: "satellite",
			ticketOnly: true,
			maxFantasyTeamsPerUser: 4,
			maxTransfersPerGameweek: 2,
			maxTransfersTotal: 0,
			substitutes: 3,
			goalkeeperSubstitutes: 1,
		},
		several,
	);
	Wildcard.create({ id: 1, tournamentId: season.id });
	expect(badgesOf(season).map(({ full }) => full)).toEqual([
		"multiGameweek",
		"ticketOnly",
		...usual,
		"maxFantasyTeamsPerUser.other",
		"captainPoints",
		"viceCaptainPoints",
		"maxTransfersPerGameweek.other",
		"maxTransfersTotal.zero",
		"substitutes.other",
		"goalkeeperSubstitutes.one",
		"wildcards",
		"budgetLimit",
		"fiveASide",
		"tiebreakFunds",
		"tiebreakCreatedAt",
	]);
	expect(badgesOf(season).map(({ icon }) => icon)).toContain(
		"substitutes-three",
	);
});

test.each([
	["double_or_nothing", "doubleOrNothing double-or-nothing-15"],
	["doubleOrNothing", "doubleOrNothing double-or-nothing-15"],
	["winner_takes_all", "winnerTakesAll winner-takes-all-15"],
])("the prizes %s have the line %s", (prizeDistributionType, line) => {
	expect(badges({ prizeDistributionType })).toContain(line);
});

test.each([
	// sport, fields, what is not said
	["golf", {}, ["playersPerTeam"]],
	["cycling", {}, ["scoreCalc", "normal"]],
	[
		"cc_ski_men",
		{ maxTransfersPerGameweek: 0 },
		["scoreCalc", "normal", "maxTransfersPerGameweek.zero", "tiebreakFunds"],
	],
])("%s leaves out what doesn't hold there", (gameType, fields, dropped) => {
	// The same fields under football serve as the yardstick. It has to contain the dropped rules
	// first, or their absence in the other sport would prove nothing.
	const full = (type: string) =>
		badgesOf(tournament({ ...fields, gameType: type }, several)).map(
			(badge) => badge.full,
		);
	const elsewhere = full("football");
	expect(elsewhere).toEqual(expect.arrayContaining(dropped));
	expect(full(gameType)).toEqual(
		elsewhere.filter((name) => !dropped.includes(name)),
	);
});

// With one round a prediction says nothing of rounds, because singleGameweek is not in its list.
test.each([
	["prediction", [1, 2], ["multiGameweek", "normal", "editRunningTournament"]],
	["prediction", [1], ["normal", "editRunningTournament"]],
	["pickem", [1], ["singleGameweek", "normal", "maxFantasyTeamsPerUser.other"]],
])("a %s over the rounds %j says nothing of players", (type, rounds, names) => {
	const fields = { type, gameType: "football", maxFantasyTeamsPerUser: 3 };
	const told = badgesOf(tournament(fields, { rounds }));
	expect(told.map(({ full }) => full)).toEqual(names);
});
