/*
 * Shows followed forecasts as cards, from a match to come to one that is confirmed. One tournament
 * and its rule are made first; each card then adds a match, its place in the tournament's
 * collection and a forecast. These refer to each other by id, and the markup names just the
 * forecast.
 */
import { match } from "../../kvw/source/lib/testing/match";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { MatchInCollection } from "../../kvw/source/models/match-in-collection";
import { Prediction } from "../../kvw/source/models/prediction";
import { PredictionRule } from "../../kvw/source/models/prediction-rule";
import "../../kvw/source/molecules/dashboard-match/dashboard-match";
import "../../kvw/source/molecules/prediction-score-bubble/prediction-score-bubble";
import "../../kvw/source/molecules/sport-rules-predictions/sport-rules-predictions";
import type { Control } from "../control";

/**
 * One counter serves all the kinds of record, so no id comes twice: the rule takes 97000, the
 * first card 97001 and 97002.
 */
let ids = 97_000;

const cup = tournament({ type: "prediction", gameType: "football" });
const own = { tournamentId: cup.id };
PredictionRule.create({ id: ids++, ...own, round: 1, result: 1, winner: 3 });

/** Two to one is foretold. */
function card(fields: object): string {
	// The fields come last and set how the match stands. Against the forecast of 2 to 1, an end at
	// 2 to 1 is an exact hit, while 0 to 0 has neither the winner nor the result.
	const { id: realMatchId, realTeamIds } = match("football", {
		teams: ["Ostermark-Westerland", "Brava"],
		details: { groupStage: "A" },
		...fields,
	});
	MatchInCollection.create({
		id: ids++,
		matchCollectionId: cup.matchCollectionId,
		realMatchId,
		gameweek: 1,
	});
	// The forecast names the first team as the winner, in keeping with its score of 2 to 1; change
	// one and the other has to follow.
	const { id } = Prediction.create({
		id: ids++,
		...own,
		type: "outcome",
		realMatchId,
		realTeamId: realTeamIds?.[0],
		score: [2, 1],
	});
	return `<kv-dashboard-match prediction="${id}"></kv-dashboard-match>`;
}

export default {
	title: "Followed forecasts",
	examples: {
		"To come": card({}),
		"Being played": card({ status: "live", score: [1, 0] }),
		"Being checked": card({ status: "ended", score: [2, 1] }),
		Missed: card({ status: "confirmed", score: [0, 0] }),
		"What the colours say": `<kv-prediction-score-bubble></kv-prediction-score-bubble>`,
		Points: `<kv-sport-rules-predictions tournament="${cup.id}"></kv-sport-rules-predictions>`,
	},
} satisfies Control;
