/*
 * Feeds small hand-made tournaments to the scoring functions and compares the lines of points they
 * return. The collection ties a match to its round by the match's id, and the round leads to the
 * rule that sets the points, so each case needs the ids and round numbers to agree.
 */
import { describe, expect, test } from "vitest";
import scoring, {
	bonusQuestions,
	groupstage,
	playoff,
} from "./prediction-rules";

const [reds, blues, greens, whites] = [1, 2, 3, 4].map((id) => ({ id }));

/**
 * Unless told otherwise, a match has ended, with the reds (id 1) at home and the blues (id 2)
 * away.
 */
const match = (
	id: number,
	score: [number, number] | null,
	more: { status?: string; playOffStage?: string } = {},
) => ({
	id,
	score,
	status: "ended",
	realTeams: [reds, blues] as { id: number }[],
	...more,
});

/**
 * Integer keys come as strings in ascending order, so they are turned back into numbers, and
 * rounds given as 10, 8, 9 are listed as 8, 9, 10.
 */
const collection = (rounds: Record<number, ReturnType<typeof match>[]>) => ({
	matchInCollections: Object.entries(rounds).flatMap(([gameweek, matches]) =>
		matches.map((realMatch) => ({ realMatch, gameweek: Number(gameweek) })),
	),
});

const outcome = (
	realMatch: ReturnType<typeof match>,
	score: [number, number],
	realTeam?: { id: number },
) => ({ type: "outcome", realMatch, score, realTeam });

const points = (lines: { title: string; totalTeamPoints: number }[]) =>
	Object.fromEntries(lines.map((line) => [line.title, line.totalTeamPoints]));

describe("the group stage", () => {
	const predictionRules = [{ round: 1, result: 1, winner: 2 }];

	const won = match(1, [2, 0]);
	const level = match(2, [0, 0]);
	const waiting = match(3, [0, 0], { status: "pending" });
	const unscored = match(4, null);
	const unruled = match(5, [1, 0]);
	const matchCollection = collection({
		1: [won, level, waiting, unscored],
		2: [unruled],
	});

	// The last columns are the points for goals and for the winner. Against the real 2-0, a
	// predicted 2-1 has the home goals right, for 1, and the winner, for 2.
	test.each([
		["the winner and one side", outcome(won, [2, 1], reds), 1, 2],
		["everything", outcome(won, [2, 0], reds), 2, 2],
		["one side, the wrong winner", outcome(won, [0, 0]), 1, 0],
		["a draw with other goals", outcome(level, [1, 1]), 0, 2],
		["a match to come", outcome(waiting, [0, 0]), 0, 0],
		["a match without a score", outcome(unscored, [0, 0]), 0, 0],
		["a round without a rule", outcome(unruled, [1, 0], reds), 0, 0],
	])("%s", (_, prediction, result, winner) => {
		const lines = groupstage({
			predictionRules,
			predictions: [prediction],
			matchCollection,
		});
		expect(lines).toEqual([
			{ title: "result", totalTeamPoints: result },
			{ title: "outcome", totalTeamPoints: winner },
		]);
	});

	test("right table places count where a rule rewards them", () => {
		const cupResults = [
			{ realTeam: reds, rank: 1 },
			{ realTeam: blues, rank: 2 },
		];
		const tournament = { seasons: [{ cupResults: [] }, { cupResults }] };
		// The table is read from the first rule's tournament, but its worth from the first rule
		// whose presence isn't zero. Only the reds stand where predicted, so 1 * 3 = 3.
		const lines = groupstage({
			predictionRules: [
				{ round: 1, presence: 0, tournament },
				{ round: 2, presence: 3 },
			],
			predictions: [
				{ type: "table", realTeam: reds, rank: 1 },
				{ type: "table", realTeam: blues, rank: 1 },
				{ type: "table", realTeam: greens, rank: 3 },
			],
			matchCollection,
		});
		expect(points(lines)).toEqual({ result: 0, outcome: 0, table: 3 });
	});

	test("there are no lines before everything is loaded", () => {
		expect(groupstage({ predictionRules, predictions: [] })).toEqual([]);
		expect(playoff({ matchCollection, predictions: [] })).toEqual([]);
	});
});

describe("the play-off", () => {
	const semi = match(1, [1, 0], { playOffStage: "SF" });
	const third = match(2, null, { playOffStage: "LF" });
	const final = match(3, [0, 1], { playOffStage: "F" });
	const matchCollection = collection({ 10: [final], 8: [semi], 9: [third] });
	const predictionRules = [
		{ round: 8, qualification: 5 },
		{ round: 9, qualification: 5 },
		{ round: 10, winner: 10 },
	];
	const qualifies = (round: number, realTeam?: { id: number }) => ({
		type: "qualification",
		round,
		realTeam,
	});
	const score = (predictions: Parameters<typeof playoff>[0]["predictions"]) =>
		playoff({ predictionRules, predictions, matchCollection });

	// Reds and blues reached round 8, for 5 + 5 = 10; the whites did not. Round 10 gives 0
	// although the blues are in it, as its rule has no qualification points. It is predicted
	// first, so the lines need sorting.
	test("each round counts its teams, in order, the third place aside", () => {
		const lines = score([
			qualifies(10, blues),
			qualifies(9, reds),
			qualifies(8, reds),
			qualifies(8, blues),
			qualifies(8, whites),
		]);
		expect(lines).toEqual([
			{ title: "qualified_SF", totalTeamPoints: 10 },
			{ title: "qualified_F", totalTeamPoints: 0 },
		]);
	});

	// The score is level, so the declared winner decides. The copy keeps the final's id, by which
	// its round is found.
	const penalties = { ...final, score: [1, 1], winningTeamId: 1 };
	test.each([
		["the right champion", final, blues, 10],
		["the wrong champion", final, reds, 0],
		["the champion after penalties", penalties, reds, 10],
		["no champion after penalties", penalties, blues, 0],
	])("%s", (_, realMatch, realTeam, winner) => {
		expect(points(score([{ type: "outcome", realMatch, realTeam }]))).toEqual({
			winner,
		});
	});

	// The prediction names no team and the match has no winner yet: two missing ids must not pass
	// for a right guess.
	test("nobody is champion before the final", () => {
		const open = { ...final, score: null };
		const lines = playoff({
			predictionRules,
			predictions: [{ type: "outcome", realMatch: open }],
			matchCollection: collection({ 10: [open] }),
		});
		expect(points(lines)).toEqual({ winner: 0 });
	});
});

test("bonus questions add up", () => {
	const answers = [{ points: 2 }, { points: 0 }, { points: 3 }];
	expect(points(scoring.bonus_questions({ answers }))).toEqual({
		questions: 5,
	});
	// Without answers the line is still there, with no points.
	expect(points(bonusQuestions({}))).toEqual({ questions: 0 });
});
