/*
 * Checks what matches and their events work out from raw fields: clock, winner, opponents, label,
 * kind, and an event's name, points and side. Date stands still during each test, so times given
 * relative to `now` lead to exact clock readings. The `match` helper builds the records, and the
 * tables pass it a sport and only the fields that a case is about. The bare import stands first,
 * so its side effects happen before the models load.
 */
import "../lib/model/testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RealMatch, RealMatchEvent, RealTeam } from ".";

const now = Date.parse("2027-03-06T12:00:00Z");
const SECOND = 1000;
/**
 * Negative seconds give a time ahead of `now`: `ago(-9)` is nine seconds in the future.
 */
const ago = (seconds: number) => new Date(now - seconds * SECOND).toISOString();

beforeEach(() => {
	// Only Date is replaced; timeouts and other timers stay real, so nothing has to advance them
	// by hand.
	vi.useFakeTimers({ now, toFake: ["Date"] });
});
afterEach(() => {
	vi.useRealTimers();
});

/**
 * Raised once per match, and the same number serves its season and league. The first match is 101,
 * with season 101 and league 101, so the sport of one case doesn't reach another.
 */
let next = 100;

/** A match of a sport between the teams 1 and 2. */
const match = (gameType: string, data: object = {}) =>
	RealMatch.create({
		id: ++next,
		season: { id: next, league: { id: next, gameType } },
		realTeamIds: [1, 2],
		status: "pending",
		...data,
	});

// A finished or pending match shows the full length of its periods, and without a period all of
// them count: 120 minutes in football. A live one adds the time since its reference to the periods
// before the current one: in period 2 that is 45 minutes plus 605 seconds, so 55'05". A start
// still ahead is held at 0'00", and without any start the clock stays at zero.
test.each([
	// sport, data, length in minutes, clock
	["football", {}, 120, `120'00"`],
	["football", { status: "ended", period: 2 }, 90, `90'00"`],
	["football", { status: "ended", period: 0 }, 0, `0'00"`],
	[
		"football",
		{ status: "live", period: 2, timerReference: ago(605) },
		90,
		`55'05"`,
	],
	[
		"football",
		{ status: "live", period: null, startTime: ago(59) },
		120,
		`0'59"`,
	],
	["football", { status: "live", period: 0, startTime: ago(60) }, 0, `1'00"`],
	["football", { status: "live", period: 1, startTime: ago(-9) }, 45, `0'00"`],
	["hockey", { status: "confirmed", period: 4 }, 65, `65'00"`],
	["cricket", { status: "live", startTime: ago(3600) }, 0, `60'00"`],
	["cricket", { status: "live" }, 0, `0'00"`],
])("%s with %o lasts %i minutes and shows %s", (sport, data, length, clock) => {
	const { gameLength, durationDisplay } = match(sport, data);
	// The length is in milliseconds, so it is brought to minutes before the comparison.
	expect([gameLength / 60 / SECOND, durationDisplay]).toEqual([length, clock]);
});

// A declared winner beats the score: team 2 wins despite 3 to 0 for team 1. A missing score counts
// as 0 to 0 and so ends like a draw, with no winner.
test.each([
	["is declared", { winningTeamId: 2, status: "confirmed", score: [3, 0] }, 2],
	["has more goals", { status: "ended", score: [0, 1] }, 2],
	["needs more goals", { status: "ended", score: [1, 1] }, undefined],
	["needs the end", { status: "live", score: [2, 0] }, undefined],
	["needs a score", { status: "confirmed" }, undefined],
])("the winner %s", (_rule, data, id) => {
	expect(match("football", data).winner?.id).toBe(id);
});

test("who has no opponent yet meets ???", () => {
	const [first, second] = [
		{ realTeamIds: [1] },
		{ realTeamIds: undefined },
	].map((data) => match("football", data)) as [RealMatch, RealMatch];
	// `toBe` compares identity: both matches must share the one placeholder team, since `opponent`
	// also compares teams by identity.
	expect(first.awayTeam).toBe(second.awayTeam);
	expect(first.awayTeam.uid).toBe("unknown");
	expect(first.opponent(first.homeTeam)).toBe(first.awayTeam);
	expect([second.teams, second.homeTeam, second.winner]).toEqual([
		[],
		undefined,
		undefined,
	]);
	const known = match("football");
	expect(known.opponent(known.awayTeam)).toBe(known.homeTeam);
	// Team 3 is neither home nor away here, so it has no opponent.
	expect(known.opponent(RealTeam.instance(3))).toBeUndefined();
});

// The tag is split at runs of spaces and commas, and one word must be exactly "label". Two spaces
// in a row do no harm, while "labels" doesn't match, so the first team, 11, gives the name.
test.each([
	[["A, label", "B"], 11],
	[["B", "x  label"], 12],
	[["labels", ""], 11],
])("of teams tagged %j the race is named after team %i", (tags, named) => {
	// With `t` handing back its key, the expected label needs no translated text.
	vi.spyOn(RealTeam.prototype, "t").mockImplementation((key) => key);
	const teams = tags.map((tag, index) => ({ id: 11 + index, extra: { tag } }));
	const race = match("horses", { realTeams: teams });
	expect(race.label).toBe(`name.team_${named}`);
	vi.restoreAllMocks();
});

// Bout 0 is the event as a whole and reads "overall", just like a missing bout. Cricket turns a
// missing type into "t20". In cc_ski a heat has a manager only at difficulty 3.
test.each([
	["cricket", {}, "t20", "overall.cricket", false],
	[
		"cricket",
		{ details: { matchType: "odi" } },
		"odi",
		"overall.cricket",
		false,
	],
	["cycling", { bout: 0 }, "normal", "overall.cycling", true],
	[
		"cycling",
		{ bout: 2, details: { matchType: "climb" } },
		"climb",
		"bout.cycling",
		false,
	],
	["cc_ski", {}, "normal", "overall.cc_ski", true],
	[
		"cc_ski",
		{ details: { matchType: "heat", difficulty: 3 } },
		"heat",
		"overall.cc_ski",
		true,
	],
	[
		"cc_ski",
		{ details: { matchType: "heat", difficulty: 2 } },
		"heat",
		"overall.cc_ski",
		false,
	],
	["football", { details: null }, "normal", "overall.football", false],
])(
	"%s with %j is of the kind %s",
	(sport, data, type, descriptor, hasManager) => {
		const one = match(sport, data);
		expect([one.matchType, one.descriptor, one.hasManager]).toEqual([
			type,
			descriptor,
			hasManager,
		]);
	},
);

test("details that only some matches have are read from where they stand", () => {
	const race = match("horses", {
		startTime: "2027-03-07T12:00:00Z",
		details: { periods: 3, endTime: "2027-03-07T15:00:00Z", subScore: [1, 2] },
	});
	expect([race.batches, race.awaySubScore, race.shortTime]).toEqual([
		[1, 2, 3],
		2,
		"07.03",
	]);
	expect(race.endTime?.diff(race.startTime, "hour")).toBe(3);
	// Without details the missing number of periods becomes 0, which gives an empty list.
	expect([match("golf").batches, match("golf").endTime]).toEqual([
		[],
		undefined,
	]);
});

// The name, the statistic and the icon can each differ from the main type, as "shootout_caused"
// shows. A save earns nothing at n 2, but one point at n 3 or without n.
test.each([
	// sport, event, name, statistic, icon, points
	[
		"football",
		{ mainType: "goal", position: "midfielder" },
		"goal",
		"goal",
		"goal",
		5,
	],
	[
		"football",
		{ mainType: "keeper_save", n: 2 },
		"keeper_save",
		"keeper_save",
		"keeper_save",
		0,
	],
	[
		"football",
		{ mainType: "keeper_save", n: 3 },
		"keeper_save",
		"keeper_save",
		"keeper_save",
		1,
	],
	[
		"football",
		{ mainType: "keeper_save" },
		"keeper_save",
		"keeper_save",
		"keeper_save",
		1,
	],
	[
		"football",
		{ mainType: "substitution", subType: 0 },
		"substitution",
		"substitution",
		"substitution_0",
		0,
	],
	[
		"football",
		{ mainType: "shootout_caused", subType: 0 },
		"penalty_caused",
		"shootout_caused",
		"blunder",
		-2,
	],
	[
		"football",
		{ mainType: "match", subType: 1 },
		"match_end",
		"match",
		"match",
		0,
	],
	[
		"football",
		{ mainType: "match", subType: 0 },
		"match_start",
		"match",
		"match",
		0,
	],
	["dota2", { mainType: "kill", subType: 3 }, "roshan_kil", "kill", "kill", 0],
	[
		"hockey",
		{ mainType: "penalty", subType: 10 },
		"penalty",
		"penalty10",
		"penalty",
		-1,
	],
	[
		"hockey",
		{ mainType: "team_victory", subType: 0, position: "forward" },
		"team_victory",
		"team_victory",
		"team_victory",
		0,
	],
	[
		"hockey",
		{ mainType: "team_victory", subType: 0, position: "goalkeeper" },
		"team_victory",
		"team_victory",
		"team_victory",
		3,
	],
	[
		"hockey",
		{ mainType: "team_victory", subType: 1, position: "goalkeeper" },
		"overtime_victory",
		"overtime_victory",
		"team_victory",
		2,
	],
	[
		"cricket",
		{ mainType: "wicket", subType: 0 },
		"wicket",
		"wicket_t20",
		"wicket",
		10,
	],
	[
		"cycling",
		{ mainType: "rank3", isCycling: true, position: "youth" },
		"rank3",
		"rank3",
		"rank3",
		60,
	],
	[
		"cycling",
		{ mainType: "rank3", position: "youth" },
		"rank3",
		"rank3",
		"rank3",
		240,
	],
	["poker", { mainType: "goal" }, "goal", "goal", "goal", 0],
] as const)("in %s %o is a %s", (sport, data, name, statName, icon, score) => {
	// The match comes after the spread data, and the event takes its sport from there.
	const event = RealMatchEvent.create({ ...data, realMatch: match(sport) });
	expect([event.name, event.statName, event.icon, event.score]).toEqual([
		name,
		statName,
		`events--${sport}--${icon}`,
		score,
	]);
});

test("events stand beside the time line on the side of their team", () => {
	const sides = (sport: string) =>
		[1, 2, null].map(
			(realTeamId) =>
				RealMatchEvent.create({ realTeamId, realMatch: match(sport) }).side,
		);
	expect(sides("football")).toEqual(["home", "away", "match"]);
	// In golf even an event without a team stands on the away side, where football puts it at
	// "match".
	expect(sides("golf")).toEqual(["away", "away", "away"]);
});
