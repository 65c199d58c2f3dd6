/*
 * Checks the rules of a forecast without drawing anything: tables, typed scores, who goes on from
 * the groups, the bracket, whether a tournament can be forecast at all, and the form a forecast
 * takes in a link. Most cases build a small cup, turn its matches into forecast matches and hand
 * these to the function under test. Teams are told apart by their ids, which count up from 1, so
 * the expected lists can be read as places in the order of entry.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { cup } from "../../lib/testing/cup";
import { RealTeam } from "../../models";
import { standings } from "../../services/forecasts/standings";
import { canComplete } from "./can-complete";
import {
	deSerializeData,
	isSameForecast,
	type SaveBody,
	serializeData,
} from "./forecast";
import { groupsOf } from "./groups";
import { FILLED, type ForecastMatch, forecastMatches, type } from "./matches";
import {
	buildPlayoffs,
	isComplete,
	type PlayoffEntry,
	stagesOf,
	toggle,
	winnersOf,
} from "./play-off";
import { qualified, sortQualification } from "./qualification";

const team = (id: number) => RealTeam.create({ id, name: `T${id}` });

test("teams stand in a table by points, difference and goals, and else as they come", () => {
	const [a, b, c, d] = [1, 2, 3, 4].map(team) as RealTeam[] as [
		RealTeam,
		RealTeam,
		RealTeam,
		RealTeam,
	];
	// The last match has no score and counts as 0:0, which gives c and d a point each. Both d and
	// b have one point, but d's difference is 0 and b's is -2.
	const table = standings([
		{ homeTeam: a, awayTeam: b, score: [2, 0] },
		{ homeTeam: b, awayTeam: c, score: [1, 1] },
		{ homeTeam: c, awayTeam: a, score: [0, 3] },
		{ homeTeam: d, awayTeam: c },
	]);
	expect(table.map((row) => [row.team, row.points, row.matchesPlayed])).toEqual(
		[
			[a, 6, 2],
			[c, 2, 3],
			[d, 1, 1],
			[b, 1, 2],
		],
	);
	// Scored 0, 1 and 0, conceded 3, 1 and 0 over c's three matches.
	expect(table[1]).toMatchObject({ winGoals: 1, lostGoals: 4 });
	// All four have one point and no difference. Two goals put c and b ahead of d and a, and
	// within each pair the order of appearance decides.
	const level = standings([
		{ homeTeam: d, awayTeam: a, score: [1, 1] },
		{ homeTeam: c, awayTeam: b, score: [2, 2] },
	]);
	expect(level.map((row) => row.team)).toEqual([c, b, d, a]);
});

test("a score is one or two digits, and the other side has none at least", () => {
	const match = { score: [null, null] } as unknown as ForecastMatch;
	// A refused text must leave the score as it was, not just return false.
	for (const text of ["-3", ".5", "100", "1e", " 1"]) {
		expect(type(match, "home", text)).toBe(false);
		expect(match.score).toEqual([null, null]);
	}
	type(match, "away", "12");
	expect(match.score).toEqual([0, 12]);
	// Emptying a field gives 0 rather than null, so the match keeps a full score.
	type(match, "away", "");
	expect(match.score).toEqual([0, 0]);
});

/** The home team wins by its letter's place, so that the groups differ. */
function played(groups: number, goals: (group: number) => number) {
	const matches = forecastMatches(cup({}, { groups }).matchInCollections);
	for (const match of matches) {
		if (!match.groupStage) continue;
		// Group A gives 0, B gives 1 and so on; the guest scores nothing.
		match.score = [goals(match.groupStage.charCodeAt(0) - 65), 0];
		match.isPredicted = FILLED;
	}
	return groupsOf(matches);
}

test("each sport has its own rule for who goes on", () => {
	const groups = played(3, (group) => group + 1);
	const names = (sport?: string) =>
		qualified(sortQualification(groups, sport)).map(({ group, rank }) =>
			[group, rank].join(""),
		);
	// Winners of all groups come before any second. The home sides win 1:0 in A, 2:0 in B and 3:0
	// in C, so C leads within each rank. Hockey adds the team in place 4, which is C2.
	expect(names()).toEqual(["C1", "B1", "A1", "C2", "B2", "A2"]);
	expect(names("hockey")).toEqual(["C1", "B1", "A1", "C2"]);
	expect(sortQualification(groups, "basket")).toEqual([]);
});

const teams = (count: number) =>
	Array.from({ length: count }, (_, index) => team(index + 1));

/**
 * Marks the first half of each stage: of eight entries 1 to 4, of the next four 1 and 2.
 */
const firstWin = (entries: readonly PlayoffEntry[]) =>
	entries.map((entry, index) => ({
		...entry,
		qualified: index < entries.length / 2,
	}));

test.each([
	[{ QF: 4, SF: 2, LF: 1, F: 1 }, 8, { QF: 4, SF: 2, F: 1, LF: 1 }],
	// Hockey sends on four teams.
	[{ SF: 2, F: 1, LF: 1 }, 4, { SF: 2, F: 1, LF: 1 }],
	[{ QF: 4, SF: 2, F: 1 }, 8, { QF: 4, SF: 2, F: 1 }],
	[{ R16: 8, QF: 4, SF: 2, F: 1 }, 16, { R16: 8, QF: 4, SF: 2, F: 1 }],
])("a play-off of %o takes %i teams", (playOff, count, winners) => {
	// Each row gives the matches per stage, the teams that enter, and how many winners each stage
	// needs. A stage that the plan lacks has no key in the result.
	const matches = forecastMatches(cup({}, { playOff }).matchInCollections);
	const stages = stagesOf(matches.filter(({ playOffStage }) => playOffStage));
	expect(winnersOf(stages)).toEqual(winners);
	const bracket = buildPlayoffs(stages, teams(count), {}, firstWin);
	for (const code of Object.keys(winners))
		expect(isComplete(code, bracket, winners), code).toBe(true);
});

test("a pick that is taken back goes from all later stages", () => {
	const matches = forecastMatches(cup().matchInCollections);
	const stages = stagesOf(matches.filter(({ playOffStage }) => playOffStage));
	const before = buildPlayoffs(stages, teams(8), {}, firstWin);
	const champion = before.F?.[0] as PlayoffEntry;
	// Team 1 loses its mark in the quarter-finals, though it was picked up to the title. The
	// semi-finals keep 2, 3 and 4, and the final keeps 2. With one finalist missing, nobody is
	// known to have lost a semi-final, so that match is empty.
	const changed = {
		...before,
		QF: toggle(before.QF ?? [], champion, 4),
	};
	const after = buildPlayoffs(stages, teams(8), changed);
	const ids = (code: string) => after[code]?.map((entry) => entry.team.id);
	expect([ids("SF"), ids("F"), ids("LF")]).toEqual([[2, 3, 4], [2], []]);
	// Where one wins, another takes his place, and the same press leaves him there.
	const [first, second] = before.F as [PlayoffEntry, PlayoffEntry];
	const exchanged = toggle([first, second], second, 1);
	expect(exchanged.map((entry) => entry.qualified)).toEqual([false, true]);
	expect(toggle(exchanged, second, 1)).toEqual(exchanged);
});

// The third column decides whether people choose who goes on: the same plan fails with
// "noqualifications" and passes with "full".
test.each<[string, Parameters<typeof cup>[1], string, boolean]>([
	["a whole cup", {}, "noqualifications", true],
	["groups alone", { playOff: {} }, "noqualifications", true],
	["play-offs alone", { groups: 0 }, "full", false],
	// Eight teams come out of the groups, for four places.
	[
		"semi-finals without quarter-finals",
		{ playOff: { SF: 2, F: 1 } },
		"noqualifications",
		false,
	],
	[
		"the same, where people choose who goes on",
		{ playOff: { SF: 2, F: 1 } },
		"full",
		true,
	],
	[
		"a match of losers that nobody loses before",
		{ playOff: { QF: 4, LF: 1 } },
		"full",
		false,
	],
])("whether %s can be forecast: %#", (_, plan, predictionType, isPossible) => {
	const { matchInCollections } = cup({}, plan);
	const rules = { predictionType, sport: "football" } as const;
	expect(canComplete(forecastMatches(matchInCollections), rules)).toBe(
		isPossible,
	);
});

/**
 * Holds one item of each kind, and both sorts of outcome: one with scores, one with a winner.
 */
const body: SaveBody = {
	tournamentId: 9,
	answers: [{ choiceId: 5, questionId: 4 }],
	predictions: [
		{ type: "outcome", realMatchId: 1, scores: [2, 1] },
		{ type: "table", realTeamId: 7, rank: 1 },
		{ type: "qualification", realTeamId: 7, round: 4 },
		{ type: "outcome", realMatchId: 2, realTeamId: 7 },
	],
};

test("a link holds a forecast in a fixed form, and gives it back", () => {
	const data = serializeData(body);
	// Compared as text, so that the order of the keys is checked too. Both outcomes share the list
	// "o", where "s" or "t" tells them apart.
	expect(JSON.stringify(data)).toBe(
		'{"t":null,"r":9,"p":{"o":[{"m":1,"s":[2,1]},{"m":2,"t":7}],"t":[{"t":7,"r":1}],"q":[{"t":7,"r":4}]},"a":[{"c":5,"q":4}]}',
	);
	const read = deSerializeData({ ...data });
	expect(isSameForecast(read ?? {}, body)).toBe(true);
	expect(JSON.stringify(serializeData({ tournamentId: 9, answers: [] }))).toBe(
		'{"t":null,"r":9,"p":{},"a":[]}',
	);
});

test("whatever else a link says is left out", () => {
	expect(deSerializeData({ t: 56 })).toBeUndefined();
	// Below zero, a fraction, one side alone, a text, three digits, and a side left open: each
	// breaks the rule for a score in its own way.
	const scores = [[-3, 0], [0.5, 1], [1], "21", [100, 0], [1, null]];
	const read = deSerializeData({
		r: 9,
		p: {
			o: [...scores.map((s) => ({ m: 1, s })), null, { s: [1, 1] }, { m: "x" }],
			t: "no list",
			q: [{ t: 7 }, { t: -1, r: 2 }, 5],
		},
		a: [{ c: 5 }, { c: {}, q: 4 }],
	});
	// Bad items go one by one, and what remains is a forecast with empty lists, not undefined.
	expect(read).toEqual({ predictions: [], answers: [] });
});
