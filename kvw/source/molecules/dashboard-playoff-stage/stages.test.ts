/*
 * Plays a small cup through its states and checks what `stagesOf` says of teams sent to each stage
 * or foretold to win it. `cup` builds the matches from the few fields that a test changes, and
 * `told` turns the resulting items into short marks that can be compared at a glance. The round of
 * a match is also its day in June, so "day 4" means that a match of round 4 decides.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import "../../models";
import { MatchInCollection } from "../../models/match-in-collection";
import { Prediction } from "../../models/prediction";
import { PredictionRule } from "../../models/prediction-rule";
import { RealMatch } from "../../models/real-match";
import { RealTeam } from "../../models/real-team";
import { stagesOf } from "./stages";

let ids = 1;
/**
 * The day is padded, 3 giving "03", to keep the date in ISO form.
 */
const at = (day: number) => `2027-06-${String(day).padStart(2, "0")}T18:00:00Z`;

const teams = (...names: string[]) =>
	names.map((name) => RealTeam.create({ id: ids++, uid: name, name }).id);
const [red, blue, green, white, gold, grey] = teams(
	"Red",
	"Blue",
	"Green",
	"White",
	"Gold",
	"Grey",
) as [number, number, number, number, number, number];

/**
 * What a test may set of a match. A score also ends it, and without teams it is not drawn yet.
 */
type Fields = {
	teams?: number[];
	score?: [number, number];
	winningTeamId?: number;
};

/** A cup with groups in round 3, then semi-finals, a match for the third place and the final. */
function cup({
	group = {},
	semis = [{}, {}],
	third = {},
	final = {},
}: {
	/**
	 * Goes to all three group matches, so one score ends the whole group stage. The teams stay,
	 * unless they are given too.
	 */
	group?: Fields;
	semis?: Fields[];
	third?: Fields;
	final?: Fields;
} = {}) {
	const place = (
		gameweek: number,
		details: object,
		{ teams: realTeamIds = [], score, winningTeamId }: Fields,
	) => {
		// The status follows from the score: with one the match has ended, without one it is
		// pending.
		const { id: realMatchId } = RealMatch.create({
			id: ids++,
			gameweek,
			details,
			realTeamIds,
			score: score ?? null,
			status: score ? "ended" : "pending",
			startTime: at(gameweek),
			winningTeamId,
		});
		return MatchInCollection.create({ id: ids++, realMatchId, gameweek });
	};
	// The third-place match has to come before the final, as tests pick them from the end of the
	// list. It is also a round of one match, no larger than the final, so the finalists are looked
	// for in round 4, which has two.
	return [
		place(3, { groupStage: "A" }, { teams: [red, blue], ...group }),
		place(3, { groupStage: "B" }, { teams: [green, white], ...group }),
		place(3, { groupStage: "C" }, { teams: [gold, grey], ...group }),
		...semis.map((semi) => place(4, { playOffStage: "SF" }, semi)),
		place(5, { playOffStage: "LF" }, third),
		place(6, { playOffStage: "F" }, final),
	];
}

const reaches = (round: number, realTeamId: number) => ({
	type: "qualification",
	round,
	realTeamId,
});

/** The stages with what they say of each team: its points, "x" for a miss, else the day that decides. */
function told(
	matchInCollections: MatchInCollection[],
	forecasts: object[],
): Record<string, (number | string)[]> {
	const predictions = forecasts.map((one) =>
		Prediction.create({ id: ids++, ...one }),
	);
	// Reaching the semi-finals earns 3 and the final 5; winning the final earns 10 and the match
	// for third place 4. Winning a semi-final has no points of its own.
	const rules = [
		{ round: 4, qualification: 3 },
		{ round: 5, winner: 4 },
		{ round: 6, qualification: 5, winner: 10 },
	];
	const stages = stagesOf({
		matchInCollections,
		predictions,
		predictionRules: rules.map((rule) =>
			PredictionRule.create({ id: ids++, ...rule }),
		),
	});
	return Object.fromEntries(
		stages.map(({ name, predictions: items }) => [
			name,
			items.map(({ determined, match, points, winner }) => {
				// The date of the deciding match is looked at only while the item is open.
				if (!determined) return `day ${match?.startTime?.date()}`;
				return winner ? points : "x";
			}),
		]),
	);
}

const ended = { score: [1, 0] as [number, number] };
/**
 * Blue is in neither semi-final, which makes it the team that misses.
 */
const semis = [{ teams: [red, green] }, { teams: [gold, white] }];

test.each([
	[
		"before the groups end, the date of one's own match decides",
		{},
		["day 3", "day 3"],
	],
	[
		"between the last group match and the draw everything is open",
		{ group: ended },
		["day 3", "day 3"],
	],
	[
		"while one semi-final is drawn, the others may still reach the other one",
		{ group: ended, semis: [{ teams: [red, green] }, {}] },
		[3, "day 3"],
	],
	["after the draw all is known", { group: ended, semis }, [3, "x"]],
])("%s", (_, state, expected) => {
	// Red and Blue are both sent to round 4. Red is settled as soon as it stands in a semi-final,
	// for 3 points. Blue stays open until the groups have ended and both semi-finals have two
	// teams, since an empty one could still take it.
	expect(told(cup(state), [reaches(4, red), reaches(4, blue)]).SF).toEqual(
		expected,
	);
});

test("whoever has missed a stage is out of all that follow, and their winners", () => {
	const matches = cup({ group: ended, semis });
	const final = matches.at(-1)?.realMatchId;
	const third = matches.at(-2)?.realMatchId;
	// Blue's miss in round 4 settles its later forecasts at once, though the final hasn't been
	// played. Red waits for the semi-finals of day 4, and Gold for its match on day 5.
	const stages = told(matches, [
		reaches(4, red),
		reaches(4, blue),
		reaches(6, red),
		reaches(6, blue),
		{ type: "outcome", realMatchId: final, realTeamId: blue },
		{ type: "outcome", realMatchId: third, realTeamId: gold },
	]);
	expect(stages).toEqual({
		SF: [3, "x"],
		LF: [],
		F: ["day 4", "x"],
		F_winner: ["x"],
		LF_winner: ["day 5"],
	});
	// `toEqual` ignores the order of keys, so that is checked apart: stages as they are played,
	// then winners from the final backwards. Nobody is foretold to win a semi-final, so
	// "SF_winner" is left out, while "LF" stays though empty.
	expect(Object.keys(stages)).toEqual([
		"SF",
		"LF",
		"F",
		"F_winner",
		"LF_winner",
	]);
});

test("a final that ends level goes to its declared winner", () => {
	// At 1-1 the score names no winner, so `winningTeamId` has to decide: Gold earns the 10 of
	// round 6.
	const matches = cup({
		group: ended,
		semis: semis.map((semi) => ({ ...semi, ...ended })),
		final: { teams: [red, gold], score: [1, 1], winningTeamId: gold },
	});
	const winner = (realTeamId: number) => ({
		type: "outcome",
		realMatchId: matches.at(-1)?.realMatchId,
		realTeamId,
	});
	expect(told(matches, [winner(gold), winner(red)]).F_winner).toEqual([
		10,
		"x",
	]);
});
