/*
 * Puts a match card on a page and reads its texts while the match goes from pending to confirmed.
 * `show` makes the records first, then the card, and returns `play`, which changes the match and
 * waits for the card to follow. What `play` returns is read from the shadow root after that
 * change.
 */
import { expect, test } from "vitest";
import { frames, place } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { tournament } from "../../lib/testing/tournament";
import { MatchInCollection } from "../../models/match-in-collection";
import { Prediction } from "../../models/prediction";
import { PredictionRule } from "../../models/prediction-rule";
import { RealMatch } from "../../models/real-match";
import type { DashboardMatch } from "./dashboard-match";
import "./dashboard-match";

let ids = 1;

async function show(score: number[]) {
	const { id: tournamentId, matchCollectionId } = tournament({
		type: "prediction",
	});
	const { id: realMatchId, realTeamIds } = match("football", {
		teams: ["Norvik", "Brava"],
		startTime: "2027-06-14T21:00:00",
	});
	// The same number as the round of the rule below, which is what pays for this match.
	const gameweek = 3;
	MatchInCollection.create({
		id: ids++,
		matchCollectionId,
		realMatchId,
		gameweek,
	});
	PredictionRule.create({
		id: ids++,
		tournamentId,
		round: 3,
		result: 1,
		winner: 3,
	});
	const [home = 0, away = 0] = score;
	const winner = home > away ? realTeamIds?.[0] : realTeamIds?.[1];
	// A foretold draw names no team. `winner` falls to the away team when the goals are level, so
	// it must not be used then.
	const { id } = Prediction.create({
		id: ids++,
		type: "outcome",
		tournamentId,
		realMatchId,
		score,
		realTeamId: home === away ? null : winner,
	});
	const card = await place<DashboardMatch>(
		`<kv-dashboard-match prediction="${id}"></kv-dashboard-match>`,
	);
	const texts = (selector: string) =>
		[...(card.shadowRoot?.querySelectorAll(selector) ?? [])].map(
			(one) => one.textContent,
		);
	/** The match as it stands by now, told by a live message. */
	const play = async (fields: object) => {
		// Carries the id and whatever has changed, so the card has to follow the record it already
		// shows.
		RealMatch.resolve({ realMatches: [{ id: realMatchId, ...fields }] });
		await frames();
		return {
			points: texts("kv-bubble")[0],
			hits: texts(".win"),
			misses: texts(".lost"),
			isOn: texts("kv-icon").length > 0,
		};
	};
	return { play, texts };
}

test("a card follows its match from the first minute to the last", async () => {
	const { play, texts } = await show([2, 1]);
	expect(texts(".goals")).toEqual(["-", "-"]);
	expect(texts(".score-box")).toEqual(["2", "1", "H"]);
	expect(texts("kv-bubble, .win, .lost")).toEqual([]);
	// The clock and the day are two spans with no space between their texts.
	expect(texts("time")).toEqual(["21:0014/06"]);

	// At 1-0 the home win is right but neither 2 nor 1 is, so the winner's 3 is all it earns. At
	// 2-1 both goals are right as well: 3 + 1 + 1 = 5.
	expect(await play({ status: "live", score: [1, 0] })).toEqual({
		points: "+3",
		hits: ["H"],
		misses: ["2", "1"],
		isOn: true,
	});
	expect(await play({ status: "ended", score: [2, 1] })).toEqual({
		points: "+5",
		hits: ["2", "1", "H"],
		misses: [],
		isOn: false,
	});
	// "FT" belongs to the status "ended" alone; once confirmed, the card shows the date again.
	expect(texts(".info")[0]).toContain("FT");
	await play({ status: "confirmed" });
	expect(texts(".info")[0]).not.toContain("FT");
});

// 1-1 against 0-0 gets the draw right and no goals. With nothing right the bubble still appears,
// as "0" without a sign.
test.each([
	["a draw with other goals", [1, 1], [0, 0], "+3", ["X"]],
	["nothing", [0, 2], [1, 1], "0", []],
])("%s", async (_, foretold, score, points, hits) => {
	const { play } = await show(foretold);
	expect(await play({ status: "ended", score })).toMatchObject({
		points,
		hits,
	});
});
