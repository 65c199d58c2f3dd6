/*
 * Builds prediction records in memory and checks what they derive from one another, from a single
 * betting line up to the points of a whole tournament. Each test creates linked records from plain
 * data, then reads getters or the serialised form. The two seasons created first serve several
 * tests, mainly to supply the sport that a line or a player's team depends on. Only the pick'em
 * test looks at requests, through the list that the test server keeps. The last test feeds the
 * same kinds of records to the scoring service.
 */
import "../lib/model/testing";
import { expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import scoring from "../services/prediction-rules";
import {
	Answer,
	Assertion,
	AssertionGroup,
	Choice,
	CupResults,
	MatchInCollection,
	PickemCollection,
	Prediction,
	PredictionRule,
	Question,
	RealMatch,
	RealPlayer,
	RealTeam,
	RealTeamMembership,
	Season,
	Tournament,
} from ".";
import { PickemChoice } from "./pickem-choice";

const hockey = Season.create({ id: 3, league: { id: 3, gameType: "hockey" } });
const football = Season.create({
	id: 7,
	league: { id: 7, gameType: "football" },
});

// The shown line is the stored number less a half, divided by the factor of sport and event:
// hockey points 25 give (25 - 0.5) / 10 = 2.45. Typing goes back by multiplying and rounding
// halves away from zero, so 2.45 becomes 24.5 and then 25, and -2.5 becomes -3.
test.each([
	// event, season, stored, shown, typed, then stored
	["goals", football, 3, 2.5, 2.5, 3],
	["goals", hockey, 3, 2.5, "2.4", 2],
	["goals", football, 0, -0.5, -0.5, -1],
	["goals", football, 1, 0.5, -2.5, -3],
	["goals", football, 1, 0.5, -0.4, 0],
	["points", hockey, 25, 2.45, 2.45, 25],
	["points", football, 3, 2.5, 2.5, 3],
	["points", undefined, 3, 2.5, 2.5, 3],
	["goals", football, null, undefined, 0.5, 1],
	["goals", football, "", undefined, 0.5, 1],
	["goals", football, "3", 2.5, 2.5, 3],
	["points", hockey, "25", 2.45, 2.45, 25],
])(
	"a line on %s is stored as %s",
	(event, season, value, shown, typed, stored) => {
		const assertion = Assertion.create({
			season,
			value,
			assertionGroup: { event },
		});
		// Read before the setter runs, since that overwrites the value; a stored null or empty
		// string must show as undefined, not as -0.5.
		expect(assertion.displayValue).toBe(shown);
		assertion.displayValue = typed;
		// toBe tells 0 from -0, so the row that types -0.4 demands a plain 0.
		expect(assertion.value).toBe(stored);
	},
);

test("a statement has the sport of its season, tournament or match", () => {
	const tournament = { id: 1, gameType: "basket" };
	const realMatch = { id: 1, season: hockey };
	const sport = (data: object) => {
		const { sport, factor } = Assertion.create(data);
		return [sport, factor];
	};
	// All three sources name different sports, so each result shows which one won: season first,
	// then tournament, then match.
	expect(sport({ season: football, tournament, realMatch })).toEqual([
		"football",
		1,
	]);
	expect(sport({ tournament, realMatch })).toEqual(["basket", 4]);
	expect(sport({ realMatch })).toEqual(["hockey", 10]);
	expect(sport({})).toEqual([undefined, 1]);
});

test("a pick'em row offers the statements of its group", async () => {
	const group = AssertionGroup.create({ id: 1, game: "pivot" });
	const row = PickemCollection.create({ assertionGroup: group });
	const first = Assertion.create({ assertionGroup: group, realPlayerId: 77 });
	Assertion.create({ assertionGroup: group });
	// A statement without a player keeps its place as undefined, so players stay aligned with
	// assertions.
	expect(row.players).toEqual([RealPlayer.instance(77), undefined]);
	expect(first.pickemCollection).toBe(row);
	const empty = PickemCollection.create();
	expect([empty.assertions, empty.players]).toEqual([[], []]);

	// Emptied here so that the list below holds just the three calls that follow, in the order
	// they are made.
	server.requests = [];
	await Promise.all([
		Assertion.load(),
		PickemCollection.load(),
		PickemChoice.save({ assertions: [1, 2], tournamentId: 43 }),
	]);
	// The paths follow no common pattern (singular, hyphen, underscore), so each is pinned
	// literally.
	expect(server.requests.map(({ method, url }) => `${method} ${url}`)).toEqual([
		"GET http://game.test/assertion?",
		"GET http://game.test/pickem-collections?",
		"POST http://game.test/pickem_choices",
	]);
});

// --- bonus questions ----------------------------------------------------------------------------

const question = (...assertions: object[]) => {
	const one = Question.create({
		points: 2,
		tournament: { id: 42 },
		game: "manual",
	});
	// Choices are tied by the question's id alone; one.choices has to find them from that side.
	for (const assertion of assertions)
		Choice.create({ questionId: one.id, assertion });
	return one;
};

test("a right answer brings the question's points", () => {
	const one = question({ status: "won" }, { status: "lost" }, {});
	const points = one.choices.map(
		(choice) => Answer.create({ choice, question: one }).points,
	);
	expect(points).toEqual([2, 0, 0]);
	// The choice is a winning one, yet without a question on the answer itself there are no points
	// to give.
	expect(Answer.create({ choice: one.choices[0] }).points).toBe(0);
});

test("a question shows its choices", () => {
	// Makes a team's translated name the plain name passed in, so the expected texts need no
	// translations.
	vi.spyOn(RealTeam.prototype, "t").mockImplementation(
		(_key, _data, name) => name ?? "",
	);
	const [north, south] = RealTeam.create([
		{ id: 21, name: "Northfield" },
		{ id: 22, name: "Southfield" },
	]) as [RealTeam, RealTeam];
	const player = RealPlayer.create({
		id: 77,
		firstName: "Jon",
		lastName: "Berg",
	});
	// One player has another team and position in each season, so the result reveals which
	// membership was looked up.
	RealTeamMembership.create([
		{
			id: 1,
			realPlayer: player,
			realTeam: south,
			season: hockey,
			position: "defender",
		},
		{
			id: 2,
			realPlayer: player,
			realTeam: north,
			season: football,
			position: "forward",
		},
	]);
	const stated = {
		realPlayer: player,
		realTeam: south,
		position: "midfielder",
	};
	// The first choice finds its season directly and the second through its match; the third has
	// none, so it gets no membership fields.
	const one = question(
		{ ...stated, season: football },
		{ ...stated, realMatch: { id: 9, season: hockey } },
		stated,
		{ realTeam: north },
		{ draw: true },
	);
	const ids = one.choices.map(({ id }) => id);
	const shown = {
		id: 77,
		firstName: "Jon",
		lastName: "Berg",
		fullName: "Jon Berg",
		position: "midfielder",
		team: "Southfield",
		shirt: south.shirt,
	};
	// Only the football choice expects this key; toEqual treats a key that is undefined elsewhere
	// as absent.
	const positionKey = "@sport_rules.football.positions.short.midfielder";
	expect(one.choiceValues).toEqual([
		{
			id: ids[0],
			type: "realPlayer",
			player: { ...shown, positionKey },
			position: "forward",
			team: north,
		},
		{
			id: ids[1],
			type: "realPlayer",
			player: shown,
			position: "defender",
			team: south,
		},
		{ id: ids[2], type: "realPlayer", player: shown },
		{ id: ids[3], type: "realTeam", team: north },
		{ id: ids[4], type: "draw" },
	]);
	// Three choices are the most that still count as radio; five are too many.
	expect([one.isRadio, question({}, {}, {}).isRadio]).toEqual([false, true]);
	vi.restoreAllMocks();
});

test("a question is sent with what its choices state", () => {
	const scope = { rounds: [1, 2], round: 1, season: football };
	// Each choice states more than may be sent. A draw drops everything but its id, a player
	// outranks his team, and a match outranks rounds, which outrank a single round. Null counts as
	// not stated, so the fourth falls back to round 1.
	const one = question(
		{ id: 1, draw: true, realMatchId: 9, value: 3 },
		{ id: 2, realPlayerId: 77, realTeamId: 21, realMatchId: 9, ...scope },
		{ id: 3, realTeamId: 21, realPlayerId: null, ...scope },
		{ id: 4, realTeamId: 21, realMatchId: null, ...scope, rounds: null },
	);
	// The round trip through JSON runs toJSON and drops undefined fields, leaving what would
	// really be sent.
	expect(JSON.parse(JSON.stringify(one))).toEqual({
		id: one.id,
		points: 2,
		game: "manual",
		tournamentId: 42,
		choices: [
			{ id: 1, draw: true },
			{ id: 2, realPlayerId: 77, realMatchId: 9 },
			{ id: 3, realTeamId: 21, rounds: [1, 2] },
			{ id: 4, realTeamId: 21, round: 1 },
		],
	});
});

// --- forecasts ----------------------------------------------------------------------------------

test.each([
	// score, status, forecast, team, right sides, right winner, who goes on
	[[1, 0], "ended", [1, 1], null, 1, 0, 21],
	[[2, 2], "live", [2, 2], null, 2, 1, 22],
	[[2, 2], "live", [2, 2], 21, 2, 0, 22],
	[[0, 3], "confirmed", [1, 3], 22, 1, 1, 22],
	[[3, 0], "confirmed", undefined, 21, 0, 1, 21],
	[[0, 0], "pending", [0, 0], null, 0, 1, 22],
	[undefined, "live", undefined, null, 0, 0, 22],
])(
	"a match of %j, %s, against %j",
	(score, status, guess, team, result, winner, next) => {
		// Sides count only once the match has started, while the winner needs just a score: the
		// pending 0-0 gives 0 and 1. With level or missing goals the second team, 22, goes on.
		const prediction = Prediction.create({
			realMatch: { id: 60, realTeamIds: [21, 22], score, status },
			score: guess,
			realTeamId: team,
		});
		const { pointsByResult, pointsByWinner, realWinner } = prediction;
		expect([pointsByResult, pointsByWinner, realWinner]).toEqual([
			result,
			winner,
			next,
		]);
	},
);

test("penalties decide a match that ends level", () => {
	// Level goals alone would make both forecasts wrong and send 22 on; the declared winner
	// overrides them.
	const realMatch = {
		id: 63,
		realTeamIds: [21, 22],
		score: [1, 1],
		status: "ended",
		winningTeamId: 21,
	};
	const [right, wrong] = Prediction.create([
		{ realMatch, realTeamId: 21 },
		{ realMatch, realTeamId: 22 },
	]);
	expect([right?.pointsByWinner, wrong?.pointsByWinner]).toEqual([1, 0]);
	expect(right?.realWinner).toBe(21);
});

test("the scoring of whole tournaments reads these records", () => {
	const season = Season.create({
		id: 1,
		league: { id: 1, gameType: "football" },
	});
	const tournament = Tournament.create({
		id: 44,
		matchCollection: { id: 44, seasonIds: [season.id] },
	});
	const { matchCollection } = tournament;
	const play = (id: number, gameweek: number | null, match: object) => {
		const realMatch = RealMatch.create({
			id,
			season,
			status: "ended",
			...match,
		});
		// The link carries its own gameweek: null for the group match, which has 1 on itself, and
		// 2 for the final.
		MatchInCollection.create({ id, matchCollection, realMatch, gameweek });
		return realMatch;
	};
	const group = play(61, null, {
		gameweek: 1,
		realTeamIds: [21, 22],
		score: [2, 1],
	});
	const final = play(62, 2, {
		realTeamIds: [21, 23],
		score: [1, 0],
		details: { playOffStage: "F" },
	});
	CupResults.create({ id: 1, season, realTeamId: 21, rank: 1 });
	PredictionRule.create([
		{ id: 1, tournament, round: 1, result: 1, winner: 2, presence: 3 },
		{ id: 2, tournament, round: 2, winner: 10, qualification: 4 },
	]);
	Prediction.create([
		{
			id: 1,
			tournament,
			type: "outcome",
			realMatch: group,
			score: [2, 0],
			realTeamId: 21,
		},
		{ id: 2, tournament, type: "table", realTeamId: 21, rank: 1 },
		{ id: 3, tournament, type: "qualification", realTeamId: 23, round: 2 },
		{ id: 4, tournament, type: "outcome", realMatch: final, realTeamId: 21 },
	]);
	const { predictions, predictionRules } = tournament;
	const given = { predictions, predictionRules, matchCollection };
	const points = (lines: { title: string; totalTeamPoints: number }[]) =>
		lines.map(({ title, totalTeamPoints }) => [title, totalTeamPoints]);
	// The forecast 2-0 against 2-1 has one side right, worth 1; the right winner adds 2 and first
	// place in the table 3.
	expect(points(scoring.groupstage(given))).toEqual([
		["result", 1],
		["outcome", 2],
		["table", 3],
	]);
	// Team 23 earns the 4 by reaching the final, although it loses there; the 10 come from naming
	// 21 as its winner.
	expect(points(scoring.playoff(given))).toEqual([
		["qualified_F", 4],
		["winner", 10],
	]);
});
