/*
 * Checks the rules behind the figures of a tournament without drawing a form: budget, club limit,
 * game types of a sport, the change of game type and the final clamping. Most cases start from the
 * same football figures and name just what differs. The functions under test change the object
 * they get, so a fresh one is built for each case.
 */
import { describe, expect, test } from "vitest";
import type { GameType } from "../../../../../kelvane-rules";
import { type Figures, settle } from "./limits";
import { budgetFor, changeGameType, clubLimit, gameTypesOf } from "./squad";

/** Football, as a new tournament begins. */
const figures = (changes: Partial<Figures> = {}): Figures => ({
	type: "fantasy",
	gameType: "football",
	maxFantasyTeams: 0,
	maxFantasyTeamsPerUser: 0,
	maxPlayersPerTeam: 3,
	substitutes: 1,
	goalkeeperSubstitutes: 0,
	captains: 2,
	budget: 100,
	maxTransfersPerGameweek: 1,
	maxTransfersTotal: -1,
	...changes,
});

// Hockey rounds up in steps of 5 and has no cap: 11 × 1.88 = 20.68, so 21 × 5 = 105. Cycling comes
// to 22 × 5 = 110 for 13 players and is cut to 100; golf takes 6 × 10 - 5 = 55.
test.each([
	["football", 12, 100],
	["basket", 9, 75],
	["hockey", 6, 60],
	["hockey", 8, 80],
	["hockey", 11, 105],
	["golf", 6, 55],
	["cycling", 13, 100],
])("in %s, %d players may cost %d", (league, players, budget) => {
	expect(budgetFor(league, players)).toBe(budget);
});

// The squad counts 12 with its one substitute. No teams count as one, hence 12; with 20 teams one
// player each would do, but the suggested 3 is the floor.
test.each([
	[0, 12],
	[2, 6],
	[4, 3],
	[20, 3],
])("with %d real teams, %d players may come from one", (teams, limit) => {
	expect(clubLimit(figures(), teams)).toBe(limit);
});

test("a sport offers its own game type and its variants", () => {
	expect(gameTypesOf("football")).toEqual([
		"football",
		"five_a_side",
		"six_a_side",
		"flexi_five",
		"flexi_six",
	]);
	expect(gameTypesOf("hockey")).toEqual(["hockey", "hockey_eight_a_side"]);
	expect(gameTypesOf(undefined)).toEqual([]);
});

describe("another game type", () => {
	// The columns are title, new game type, figures before and figures after. In the dream team
	// case, 0 captains equal hockey's suggestion, so without the early return they would become
	// football's 2.
	test.each<[string, GameType, Partial<Figures>, Partial<Figures>]>([
		[
			"takes its own figures along",
			"hockey",
			{},
			{ captains: 0, maxPlayersPerTeam: 3, substitutes: 0 },
		],
		["has its own club limit", "five_a_side", {}, { maxPlayersPerTeam: 4 }],
		[
			"leaves what was chosen",
			"five_a_side",
			{ maxPlayersPerTeam: 6, captains: 0 },
			{ maxPlayersPerTeam: 6, captains: 0 },
		],
		["has the bench it allows", "cc_ski", {}, { substitutes: 2 }],
		[
			"gives a dream team no bench",
			"football",
			{ type: "dreamteam", gameType: "hockey", substitutes: 0, captains: 0 },
			{ substitutes: 0, captains: 0 },
		],
	])("%s", (_, gameType, before, after) => {
		const squad = figures(before);
		changeGameType(squad, gameType);
		expect(squad).toMatchObject({ gameType, ...after });
	});
});

describe("right before they are sent, figures lie within their limits", () => {
	// An unlimited 0 stays 0 although the minimum is 2. In golf the bench has to be cut first:
	// with its substitute still counted, 7 players from one club would pass, while without it 6 is
	// the most.
	test.each<[string, Partial<Figures>, Partial<Figures>]>([
		["no limits stay", {}, figures()],
		[
			"what reads as infinite is sent as no limit",
			{ maxTransfersPerGameweek: Number.POSITIVE_INFINITY },
			{ maxTransfersPerGameweek: -1 },
		],
		[
			"what is below",
			{ maxFantasyTeams: 1, maxTransfersTotal: -7, budget: -5, captains: -1 },
			{ maxFantasyTeams: 2, maxTransfersTotal: -1, budget: 1, captains: 0 },
		],
		[
			"the bench, and the club limit by what is left of it",
			{ gameType: "golf", substitutes: 1, maxPlayersPerTeam: 7 },
			{ substitutes: 0, maxPlayersPerTeam: 6 },
		],
		["half players", { substitutes: 2.5 }, { substitutes: 2 }],
	])("%s", (_, typed, sent) => {
		const tournament = figures(typed);
		settle(tournament);
		expect(tournament).toMatchObject(sent);
	});

	test("those of a group of friends, too", () => {
		const tournament = figures({ maxFantasyTeams: 0 });
		settle(tournament, "draftAndGo");
		// A draftAndGo tournament has no unlimited value, so the 0 is raised to the minimum of 3.
		expect(tournament.maxFantasyTeams).toBe(3);
	});
});
