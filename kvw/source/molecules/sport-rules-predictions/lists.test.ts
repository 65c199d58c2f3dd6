/*
 * Tests how the rules, matches and questions of a prediction tournament become three lists of
 * rows. A helper creates the models, calls `listsOf` and flattens each row to "title: points". The
 * translation stub returns the key followed by the stage or index given to it, so the expected
 * strings show which values were passed on.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { match } from "../../lib/testing/match";
import { tournament } from "../../lib/testing/tournament";
import { MatchInCollection } from "../../models/match-in-collection";
import { PredictionRule } from "../../models/prediction-rule";
import { Question } from "../../models/question";
import type { Translate } from "../../services/texts/translation";
import { listsOf } from "./lists";

/**
 * Shared by all models and never reset, so ids stay unique across the calls of `lists` within this
 * file.
 */
let ids = 1;

/** The key with what fills it. */
const t = ((key: string, { stage, index }: Record<string, unknown> = {}) =>
	[key, stage, index].filter(Boolean).join(" ")) as Translate;

type Rule = Partial<PredictionRule> & { round: number };

/** The lists of a tournament whose rounds are group matches, or play-offs by their codes. */
function lists(
	stages: (string | undefined)[],
	rules: Rule[],
	points: number[],
) {
	const contest = tournament({ type: "prediction" });
	const { id: tournamentId, matchCollectionId } = contest;
	for (const [index, playOffStage] of stages.entries()) {
		// An undefined stage stands for a match in group A; a code makes it a play-off match.
		const details = playOffStage ? { playOffStage } : { groupStage: "A" };
		const { id: realMatchId } = match("football", { details });
		// Gameweeks count from 1, so the first stage in the array belongs to the rules with
		// `round: 1`.
		const gameweek = index + 1;
		MatchInCollection.create({
			id: ids++,
			matchCollectionId,
			realMatchId,
			gameweek,
		});
	}
	const own = { tournamentId };
	for (const rule of rules)
		PredictionRule.create({ id: ids++, ...own, ...rule });
	for (const worth of points)
		Question.create({ id: ids++, ...own, points: worth });
	// The values come in the order in which `listsOf` builds its result: group stage, play-offs,
	// questions.
	return Object.values(listsOf(contest, t)).map((rows) =>
		rows.map((row) => `${row.title}: ${row.points}`),
	);
}

test("equal rounds share their rows, and the table stands where its rule comes", () => {
	const group = { result: 1, winner: 1 };
	// Rounds 1 to 3 are group matches, 4 and 5 quarter-finals, 6 the final. The rules are given
	// out of order to prove the sorting, and round 9 has no match, so its presence of 8 must not
	// appear.
	const [groups, playOffs, questions] = lists(
		[undefined, undefined, undefined, "QF", "QF", "F"],
		[
			{ round: 9, presence: 8 },
			{ round: 6, winner: 7 },
			{ round: 5, qualification: 3 },
			{ round: 4, presence: 1, qualification: 2 },
			{ round: 1, ...group },
			{ round: 2, ...group },
			{ round: 3, result: 2, winner: 1 },
		],
		[2, 5],
	);
	// Round 2 repeats round 1 and adds nothing. Round 3 changes only the result, so the winner row
	// is not repeated. The table row comes last because presence first appears in round 4.
	expect(groups).toEqual([
		"rule.result_home: 1",
		"rule.result_away: 1",
		"rule.winner: 1",
		"rule.result_home: 2",
		"rule.result_away: 2",
		"rule.table: 1",
	]);
	// Both quarter-final rounds share one row, where the 3 of round 5 replaces the 2 of round 4.
	expect(playOffs).toEqual([
		"rule.qualified stage.QF: 3",
		"rule.stage_winner stage.F: 7",
	]);
	expect(questions).toEqual(["question 1: 2", "question 2: 5"]);
});

test("without rules or matches there are no rows at all", () => {
	// The question worth 2 is left out too, as either gap empties all three lists.
	expect(lists([undefined], [], [2])).toEqual([[], [], []]);
	expect(lists([], [{ round: 1, result: 1 }], [2])).toEqual([[], [], []]);
});
